"""Lets something move in photographs that are there: python3 art/studio/films.py [coffee night ...]"""
import os
import subprocess
import sys

import numpy as np
from PIL import Image, ImageFilter

PICTURES = os.path.join(os.path.dirname(os.path.abspath(__file__)), '..', '..', 'demo', 'pictures')
WIDTH, HEIGHT, RATE = 960, 540, 24

rng = np.random.default_rng(7)


def cloud(n):
    tiles = Image.fromarray(np.tile(rng.random((n, n), np.float32), (3, 3)))
    return np.asarray(tiles.resize((1536, 1536), Image.BICUBIC))[512:1024, 512:1024]


clouds = [cloud(n) for n in (6, 13, 29)]


def smooth(x, low, high):
    x = np.clip((x - low) / (high - low), 0, 1)
    return x * x * (3 - 2 * x)


def noise(x, y):
    """Soft clouds from 0 to 1; they repeat every 512 steps."""
    at = lambda cloud, k: cloud[(y * k).astype(int) % 512, (x * k).astype(int) % 512]
    return .55 * at(clouds[0], 1) + .3 * at(clouds[1], 1) + .15 * at(clouds[2], 1)


def grid(image):
    return np.mgrid[0:image.shape[0], 0:image.shape[1]].astype(np.float32)


def near(image, x, y, radius):
    rows, columns = grid(image)
    return np.exp(-((columns - x) ** 2 + (rows - y) ** 2) / radius ** 2)[..., None]


def steam(image, t, x, y, width, height, strength=.5):
    """Rises from a cup, drifts and thins out."""
    rows, columns = grid(image)
    up = (y - rows) / height
    drift = width * (.9 * up * np.sin(t * .7 + up * 3.1) + .5 * up * np.sin(t * 1.3 + up * 6))
    across = (columns - x - drift) / (width * (.45 + .9 * np.clip(up, 0, 1)))
    veil = smooth(noise(columns * .9 - drift, rows * .55 + t * 95), .46, .8)
    density = veil * np.exp(-across ** 2 * 2.2) * smooth(up, 0, .12) * (1 - smooth(up, .45, 1)) * strength
    return image + (255 - image) * density[..., None]


def leaves(image, t, depth=.16):
    """Sunlight through a tree in the wind."""
    rows, columns = grid(image)
    shade = smooth(noise(columns * .55 + 26 * np.sin(t * .9), rows * .55 + 14 * np.sin(t * 1.4 + 1)), .42, .64)
    return image * (1 - depth * shade[..., None])


def flame(image, t, x, top, wick, width, reach):
    """Sways above its wick; its light trembles."""
    tremble = .5 * np.sin(t * 9) + .3 * np.sin(t * 14.7 + 1) + .2 * np.sin(t * 23)
    part = slice(max(0, top - 20), wick), slice(x - width, x + width)
    cut = image[part]
    rows, columns = grid(cut)
    height = np.clip((cut.shape[0] - rows) / cut.shape[0], 0, 1)
    bend = width * .22 * height ** 1.6 * (np.sin(t * 3.1 + height * 2) + .5 * tremble)
    fade = 1 - np.abs(columns - width) / width  # what stands around the flame stays
    source = np.clip(columns - bend * smooth(fade, 0, .5), 0, cut.shape[1] - 1)
    left = np.floor(source).astype(int)
    share = (source - left)[..., None]
    right = np.minimum(left + 1, cut.shape[1] - 1)
    y = rows.astype(int)
    image = image.copy()
    image[part] = cut[y, left] * (1 - share) + cut[y, right] * share
    return image * (1 + .09 * tremble * near(image, x, wick, reach))


def turning(image, t, x, y, radius, speed, aside):
    """Turns what lies in a circle, seen a little from the side; the thin wires before it stand still."""
    box = (x - radius, y - radius, x + radius, y + radius)
    still = Image.fromarray(np.clip(image, 0, 255).astype(np.uint8)).crop(box)
    blades = still.filter(ImageFilter.MedianFilter(13))
    wires = np.maximum(0, np.asarray(still, np.float32) - np.asarray(blades, np.float32))
    angle = 360 * (speed * t ** 2 / 6 if t < 3 else speed * (t - 1.5))
    now = 360 * speed * min(t, 3) / 3 / RATE  # how far it turns while the shutter is open
    blur = sum(np.asarray(blades.rotate(-angle - now * k / 8, Image.BICUBIC), np.float32) for k in range(9)) / 9
    rows, columns = grid(blur)
    inside = 1 - smooth(np.hypot(rows - radius, columns - radius - aside), radius * .8, radius * .86)[..., None]
    image = image.copy()
    part = image[box[1]:box[3], box[0]:box[2]]
    image[box[1]:box[3], box[0]:box[2]] = part * (1 - inside) + (blur + wires) * inside
    return image


def sizzle(image, t, x, y, radius):
    """Trembles as in a hot pan."""
    rows, columns = grid(image)
    amount = 2.2 * near(image, x, y, radius)[..., 0]
    push = lambda seed: (noise(columns * 4 + seed, rows * 4 + t * 700) - .5) * 2 * amount
    source = lambda at, size: np.clip(np.rint(at), 0, size - 1).astype(int)
    return image[source(rows + push(0), image.shape[0]), source(columns + push(90), image.shape[1])]


def evening(image, t):
    """A lamp is switched on beside a candle."""
    image = flame(image, t, 872, 487, 520, 22, 210)
    on = smooth(t, 2.4, 2.9)
    dark = .17 + .75 * near(image, 872, 520, 170)
    return image * (on + (1 - on) * dark * np.array([.92, .96, 1.12]))


# photograph, seconds, the camera's first and last look (centre and width), what moves
FILMS = {
    'coffee': ('scenes/story-1', 10, (800, 520, 1360), (730, 470, 800),
               lambda image, t: steam(leaves(image, t), t, 722, 478, 95, 430, .62)),
    'night': ('scenes/night', 9, (1000, 400, 960), (1010, 430, 780), evening),
    'candle': ('goods/candle-1', 8, (375, 240, 740), (375, 200, 460), lambda image, t: flame(image, t, 375, 110, 222, 40, 260)),
    'fan': ('goods/fan-1', 8, (375, 290, 748), (402, 290, 600), lambda image, t: turning(image, t, 402, 288, 190, 2.3, -15)),
    'breakfast': ('scenes/story-2', 10, (560, 470, 900), (1020, 520, 900),
                  lambda image, t: steam(steam(sizzle(image, t, 540, 455, 150), t, 545, 440, 150, 330, .4), t, 1075, 690, 80, 300, .5)),
}


def shoot(name):
    photo, seconds, first, last, move = FILMS[name]
    still = np.asarray(Image.open(f'{PICTURES}/{photo}.webp').convert('RGB'), np.float32)
    path = f'{PICTURES}/video/{name}'
    camera = subprocess.Popen([
        'ffmpeg', '-y', '-loglevel', 'error', '-f', 'rawvideo', '-pix_fmt', 'rgb24', '-s', f'{WIDTH}x{HEIGHT}', '-r', str(RATE), '-i', '-',
        '-c:v', 'libx264', '-preset', 'veryslow', '-crf', '27', '-pix_fmt', 'yuv420p', '-movflags', '+faststart', path + '.mp4',
    ], stdin=subprocess.PIPE)
    for frame in range(seconds * RATE):
        t = frame / RATE
        way = smooth(t / seconds, 0, 1)
        x, y, width = (a + (b - a) * way for a, b in zip(first, last))
        height = width * HEIGHT / WIDTH
        picture = Image.fromarray(np.clip(move(still, t), 0, 255).astype(np.uint8))
        picture = picture.resize((WIDTH, HEIGHT), Image.LANCZOS, (x - width / 2, y - height / 2, x + width / 2, y + height / 2))
        camera.stdin.write(picture.tobytes())
        if frame == seconds * RATE * 2 // 3:
            picture.save(path + '.webp', quality=72, method=6)
    camera.stdin.close()
    if camera.wait():
        raise SystemExit(name + ' failed')


for name in sys.argv[1:] or FILMS:
    shoot(name)
