// Darkens the corners and keeps the middle bright.
float amount = 0.6;
float red = 0.14;
float green = 0.09;
float blue = 0.25;
---
float far = smoothstep(0.25, 0.85, length(uv - 0.5) * 1.15);
c.rgb = mix(c.rgb, vec3(red, green, blue) * c.a, far * amount);
