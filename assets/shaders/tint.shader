// Puts everything into one light and keeps its shapes: night, fire, a bad dream.
float amount = 0.6;
float red = 1;
float green = 0.49;
float blue = 0.24;
---
float light = dot(c.rgb, vec3(0.3, 0.59, 0.11));
c.rgb = mix(c.rgb, min(vec3(red, green, blue) * light * 1.7, c.a), amount);
