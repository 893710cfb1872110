// Shows a singer who has missed a note in one dark colour, with its shapes still to be seen.
float red = 0.33;
float green = 0.16;
float blue = 0.76;
float strength = 1;
---
float light = dot(c.rgb, vec3(0.3, 0.59, 0.11));
vec3 dark = mix(c.rgb * 0.7, vec3(red, green, blue) * (0.25 * c.a + 1.1 * light), 0.75);
c.rgb = mix(c.rgb, dark, strength);
