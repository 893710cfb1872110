// Gives what is coloured on a picture another colour. Its ink and paper stay, and so do light and shade.
float red = 1;
float green = 1;
float blue = 1;
---
vec3 own = c.rgb / max(c.a, 0.001);
float high = max(own.r, max(own.g, own.b));
float low = min(own.r, min(own.g, own.b));
vec3 dyed = mix(vec3(red, green, blue) * mix(1.0, high, 0.6), vec3(1), low * 0.5);
c.rgb = mix(own, dyed, smoothstep(0.16, 0.36, high - low)) * c.a;
