// A layer linked whole, with those below it.
int main() {}
