#include "modules/login/RoleNames.h"

#include "runtime/base/Chance.h"
#include "runtime/base/Utf8.h"

#include <random>
#include <sstream>
#include <vector>

namespace korvale {

namespace {

constexpr std::string_view initials = "ABCDEFGHIJKLMNOPQRSTUVWXYZ";

// Names that come twice come up more often.
constexpr const char* givenNames =
    "安 本 丹 李 金 马 雷 简 吉 亚当 艾伦 亚瑟 本杰 比尔 "
    "鲍勃 布莱 卡尔 查理 克里 大卫 迪恩 丹尼 道格 德鲁 杜克 "
    "厄尔 艾德 伊恩 伊万 加里 乔治 格伦 汉克 哈里 休斯 休伊 "
    "雨果 艾克 杰克 杰夫 杰瑞 吉姆 乔伊 约翰 乔丹 胡安 凯文 "
    "肯特 凯尔 兰斯 拉里 李奥 利昂 洛根 卢克 卢卡 马克 马丁 "
    "麦克 马修 迈尔 米洛 尼尔 尼克 诺亚 奥托 奥利 欧文 保罗 "
    "皮特 菲尔 昆汀 兰迪 雷伊 里克 罗伯 罗德 罗杰 罗恩 罗伊 "
    "鲁本 瑞恩 山姆 肖恩 赛斯 西蒙 泰德 泰瑞 蒂姆 托比 汤姆 "
    "托尼 特洛 泰勒 维克 文斯 韦恩 威尔 扎克 艾丽 艾米 安娜 "
    "安妮 贝拉 贝蒂 贝丝 凯特 凯西 黛西 黛安 多拉 伊娃 艾拉 "
    "菲比 吉娜 海蒂 海伦 霍莉 艾达 艾琳 伊莎 珍妮 杰西 乔安 "
    "茱莉 凯拉 劳拉 莉莉 琳达 丽莎 露西 露娜 玛丽 玛雅 梅根 "
    "米娅 莫莉 南希 妮娜 诺拉 佩吉 宝拉 瑞秋 萝丝 露丝 莎莉 "
    "莎拉 苏菲 苏珊 塔拉 蒂娜 维拉 温蒂 佐伊 巴里 贝克 伯特 "
    "布拉 卡洛 切斯 科尔 科林 戴尔 达西 迪克 唐纳 伊莱 埃文 "
    "费恩 加布 吉尔 格雷 汉斯 亨利 雅各 贾里 杰德 基思 科比 "
    "兰登 路易 马特 梅森 迈克 内森 尼诺 派克 里德 罗斯 鲁迪 "
    "斯坦 沃伦 布兰 托德 雷蒙 凯恩 盖伊 贝恩 乔尔 里奥 尤金 "
    "莱恩 米奇 迪诺 纳什 波特 康纳 卡特 哈维 贾森 艾登 蒂姆 "
    "尼克 汤姆 杰克 马克 露西 凯特 山姆 艾伯特 阿道夫 艾尔文 "
    "阿方索 安德鲁 安东尼 安格斯 阿诺德 奥布里 伯纳德 布拉德 "
    "布兰登 布兰特 布莱恩 布鲁诺 布鲁斯 卡尔文 卡梅伦 卡斯帕 "
    "塞西尔 查尔斯 切斯特 克劳德 克莱德 康拉德 克雷格 达米安 "
    "丹尼尔 德里克 唐纳德 德怀特 埃德加 埃德温 埃德蒙 爱德华 "
    "艾略特 埃默里 恩里克 埃里克 弗格斯 弗兰克 弗雷德 加百列 "
    "加雷斯 杰弗里 杰拉德 格兰特 格雷格 哈罗德 哈里森 哈维尔 "
    "赫克托 赫伯特 赫尔曼 霍勒斯 霍华德 休伯特 汉弗莱 艾萨克 "
    "雅各布 詹姆斯 杰里米 杰罗姆 约拿斯 乔纳森 约瑟夫 约书亚 "
    "贾斯汀 肯尼斯 拉米罗 兰伯特 劳伦斯 伦纳德 莱斯利 劳埃德 "
    "洛伦佐 卢卡斯 路西安 马尔科 马库斯 马里奥 马歇尔 马蒂诺 "
    "莫里斯 梅尔文 迈尔斯 米格尔 米切尔 莫蒂默 内维尔 尼尔森 "
    "尼古拉 诺伯特 奥利弗 奥兰多 奥斯卡 奥斯汀 帕斯卡 佩德罗 "
    "菲利普 皮埃尔 拉斐尔 兰道夫 雷蒙德 理查德 罗伯特 罗兰德 "
    "罗纳德 鲁道夫 鲁弗斯 塞缪尔 西德尼 所罗门 斯宾塞 斯坦利 "
    "史蒂夫 特伦斯 西奥多 托马斯 蒂莫西 特雷弗 瓦伦丁 文森特 "
    "维克多 华莱士 沃尔特 韦斯利 威廉姆 温斯顿 泽维尔 阿黛尔 "
    "艾丽丝 阿曼达 安琪拉 安妮塔 芭芭拉 布伦达 卡罗尔 卡门娜 "
    "夏洛特 克洛伊 辛西娅 黛博拉 戴安娜 多萝西 艾莲娜 艾米丽 "
    "菲奥娜 乔治娅 格蕾丝 艾瑞斯 杰奎琳 珍妮弗 朱丽叶 凯瑟琳 "
    "克拉拉 克里斯 莉莉安 玛德琳 玛丽娜 米歇尔 娜塔莉 帕梅拉 "
    "丽贝卡 罗莎琳 罗克珊 萨曼莎 桑德拉 史黛拉 斯蒂芬 苏珊娜 "
    "特蕾莎 瓦妮莎 薇薇安 伊冯娜 阿莱士 贝尔纳 布鲁克 迪埃戈 "
    "多纳托 埃米尔 埃斯特 法比奥 古列莫 贡萨洛 胡里奥 伊格尔 "
    "卡洛斯 莱奥尼 路易斯 尼科洛 里卡多 罗贝托 罗曼诺 席尔瓦 "
    "提亚戈 维托尔 亚尼克 约尔根 尤里安 安德烈 伊利亚 谢尔盖 "
    "阿图罗 埃米略 桑德罗 马西莫 达维德 贾科莫 斯特凡 格哈德 "
    "迪特尔 于尔根 拉尔夫 奥拉夫 希尔顿 温德尔 帕布罗 亚历山大 "
    "亚历克斯 阿尔贝托 安东尼奥 阿尔瓦罗 奥古斯丁 巴塞洛缪 "
    "本尼迪特 伯特兰德 克里斯汀 克里斯托 克莱门特 多米尼克 "
    "道格拉斯 埃弗雷特 欧内斯特 尤斯塔斯 费迪南德 弗朗西斯 "
    "加布里尔 吉尔伯特 格雷戈里 古斯塔夫 约阿希姆 莱昂纳多 "
    "莱昂内尔 马克西姆 马蒂亚斯 马尔科姆 蒙哥马利 纳撒尼尔 "
    "尼古拉斯 帕特里克 珀西瓦尔 雷金纳德 罗德里戈 罗德里克 "
    "塞巴斯蒂 塞德里克 斯图尔特 特里斯坦 托比亚斯 瓦伦蒂诺 "
    "维托里奥 弗拉基米 伊丽莎白 凯瑟琳娜 玛格丽特 维多利亚 "
    "伊莎贝拉 安吉丽娜 费尔南多 贝尔纳多 阿德里安 费德里科 "
    "弗洛伦斯 亚历山德 克劳迪奥 马西米诺 圣地亚哥 埃斯特万 "
    "利奥波德 杰里迈亚 伊曼纽尔 康斯坦丁 毛里西奥 埃尔南德 "
    "艾德里安 塞尔吉奥 迪米特里 米哈伊尔 ";

const std::vector<std::string>& given() {
    static const std::vector<std::string> all = [] {
        std::istringstream names(givenNames);
        return std::vector<std::string>(std::istream_iterator<std::string>(names), {});
    }();
    return all;
}

std::string randomName() {
    const auto one = [](std::size_t count) {
        return std::uniform_int_distribution<std::size_t>(0, count - 1)(rt::chance());
    };
    return initials[one(initials.size())] + given()[one(given().size())];
}

}  // namespace

std::string randomRoleName() {
    return fitNameLength(randomName());
}

std::string randomClubName() {
    constexpr std::size_t mostBytes = 6;
    std::string name = randomName();
    while (rt::utf8::doubleByteLength(name) > mostBytes) name = rt::utf8::cut(name, rt::utf8::length(name) - 1);
    return name;
}

std::string fitNameLength(std::string_view name) {
    constexpr std::size_t mostBytes = 14, cutTo = 7;
    return rt::utf8::doubleByteLength(name) > mostBytes ? rt::utf8::cut(name, cutTo) : std::string(name);
}

}  // namespace korvale
