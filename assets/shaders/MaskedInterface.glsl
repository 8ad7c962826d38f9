// What a mask cuts on a canvas.
#define MASKED
#include Interface
