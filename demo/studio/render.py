"""Takes pictures: blender -b -P demo/studio/render.py -- [--fast] cup-1 kitchen 'towel-*'"""
import fnmatch
import os
import sys
import time
import traceback

here = os.path.dirname(os.path.abspath(__file__))
sys.path.insert(0, here)
sys.dont_write_bytecode = True
import bpy
import darkroom
import goods
import scenes
import studio
from studio import Vector, math, np

PICTURES = os.path.join(here, '..', 'pictures')


def photograph(make, tint=studio.CREAM, up=20, side=0, fill=.74, lens=85, shift=(0, 0), blur=None, floor=0, crop=None, turn=0, light={}, **look):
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


def main(args):
    fast = '--fast' in args
    option = lambda name, default=None: next((a.split('=')[1] for a in args if a.startswith(name + '=')), default)
    target, samples = option('--out'), int(option('--samples', 64))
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
            image = darkroom.shoot(path + '.webp', *size, samples=14 if fast else samples, limit=limit, scale=2 if size[0] < 400 else .5 if fast else 1, **look)
            if target:
                image.save(path + '.png')
            print('took', name, round(time.time() - start), 's', flush=True)
        except Exception:
            print('FAILED', name, flush=True)
            traceback.print_exc()


main(sys.argv[sys.argv.index('--') + 1:])
sys.stdout.flush()
os._exit(0)
