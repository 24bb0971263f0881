"""Draws the shop's logo, a T that is a shop's awning: python3 art/studio/logo.py"""
import os

from PIL import Image, ImageDraw

RED, WHITE, SIZE = '#ee3f3a', '#ffffff', 1600
image = Image.new('RGB', (SIZE, SIZE), RED)
draw = ImageDraw.Draw(image)
middle = SIZE // 2

# The awning: five strips that end in half circles, drawn in a little towards the top.
left, strip, top, edge = 320, 192, 400, 660
for i in range(5):
    x, slant = left + i * strip, lambda v: middle + (v - middle) * .84
    draw.polygon([(slant(x + 8), top), (slant(x + strip - 8), top), (x + strip - 8, edge), (x + 8, edge)], WHITE)
    draw.pieslice([x + 8, edge - strip / 2 + 8, x + strip - 8, edge + strip / 2 - 8], 0, 180, WHITE)
draw.rounded_rectangle([middle - 88, edge - 60, middle + 88, 1200], 56, WHITE)

path = os.path.join(os.path.dirname(os.path.abspath(__file__)), '..', '..', 'demo', 'pictures', 'logo.webp')
image.resize((400, 400), Image.LANCZOS).save(path, 'WEBP', quality=92, method=6)
