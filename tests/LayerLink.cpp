// An empty program that is linked with all objects of one layer. Linking fails if the layer uses a higher one.
int main() {}
