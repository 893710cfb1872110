// Multiplies each colour and adds to it, as animations of other programs ask for it.
float red = 1;
float green = 1;
float blue = 1;
float moreRed = 0;
float moreGreen = 0;
float moreBlue = 0;
---
c.rgb = clamp(c.rgb * vec3(red, green, blue) + vec3(moreRed, moreGreen, moreBlue) * c.a, vec3(0), vec3(c.a));
