"""Takes pictures: blender -b -P art/studio/render.py -- [--fast] cup-1 kitchen 'towel-*'"""
import fnmatch
import os
import subprocess
import sys
import tempfile
import time
import traceback

here = os.path.dirname(os.path.abspath(__file__))
sys.path.insert(0, here)
sys.dont_write_bytecode = True
import bpy
import numpy as np

import darkroom
import goods
import scenes
import studio

PICTURES = os.path.join(here, '..', '..', 'demo', 'pictures')


def photograph(make, tint=studio.CREAM, up=20, side=0, fill=.74, lens=85, shift=(0, 0), blur=None, floor=0, crop=None, light={},
               **look):
    """Builds a product shot: backdrop, light and a camera that frames what `make` stands there."""
    studio.reset()
    make()
    bpy.context.view_layer.update()
    points = studio.bounds(bpy.data.objects)
    size = float(np.linalg.norm(points.max(0) - points.min(0)))
    if crop:
        points = points[points[:, 2] <= crop[2]]
        size = float(np.linalg.norm(points.max(0) - points.min(0)))
    studio.backdrop(tint, size * 2).location.z = floor
    studio.light(size, **light)
    studio.camera(points, up, side, fill, lens, shift=shift, blur=blur)
    return look


def shoot_film(frames):
    """Renders the tea film at 12 frames a second; ffmpeg adds those between."""
    path = os.path.join(PICTURES, 'video', 'tea')
    studio.reset()
    with tempfile.TemporaryDirectory() as folder:
        def take(i):
            image = darkroom.tone(darkroom.clean(darkroom.expose(720, 720, 12), 6), exposure=1.)
            image.save(f'{folder}/{i:03}.png')
            if i == frames * 2 // 3:
                darkroom.save(image, path + '.webp', 60)
            print('frame', i, flush=True)

        scenes.film(take, frames)
        subprocess.run(['ffmpeg', '-y', '-loglevel', 'error', '-framerate', '12', '-i', folder + '/%03d.png',
                        '-vf', 'crop=720:384,minterpolate=fps=24:mi_mode=mci:mc_mode=aobmc:vsbmc=1', '-c:v', 'libx264', '-preset', 'veryslow',
                        '-crf', '22', '-pix_fmt', 'yuv420p', '-movflags', '+faststart', path + '.mp4'], check=True)


def main(args):
    fast = '--fast' in args
    option = lambda name, default=None: next((a.split('=')[1] for a in args if a.startswith(name + '=')), default)
    target, samples = option('--out'), int(option('--samples', 64))
    if 'film' in args:
        shoot_film(int(option('--frames', 96)))
    for name in [*goods.SHOTS, *scenes.SCENES]:
        if not any(fnmatch.fnmatch(name, a) for a in args):
            continue
        start = time.time()
        try:
            if name in goods.SHOTS:
                make, options = goods.SHOTS[name]
                look, size, limit, path = photograph(make, **options), (750, 750), 45, f'goods/{name}'
            else:
                make, size, limit, path, look = scenes.SCENES[name]
                studio.reset()
                make()
            path = os.path.join(PICTURES, path) if not target else f'{target}/{name}'
            image = darkroom.shoot(path + '.webp', *size, samples=14 if fast else samples, limit=limit,
                scale=2 if size[0] < 400 else .5 if fast else 1, **look)
            if target:
                image.save(path + '.png')
            print('took', name, round(time.time() - start), 's', flush=True)
        except Exception:
            print('FAILED', name, flush=True)
            traceback.print_exc()


main(sys.argv[sys.argv.index('--') + 1:])
sys.stdout.flush()
os._exit(0)
