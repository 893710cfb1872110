// Covers everything with one colour and keeps the shape: a hit, a silhouette, a picture that is still locked.
float amount = 1;
float red = 1;
float green = 1;
float blue = 1;
---
c.rgb = mix(c.rgb, vec3(red, green, blue) * c.a, amount);
