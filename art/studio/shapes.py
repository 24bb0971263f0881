"""Shapes. Lengths are centimetres; things stand on z = 0 and face -y, towards the camera."""
import math
import random

import bpy
import numpy as np
from mathutils import Matrix, Vector, noise


def mesh(verts, faces, mat=None, uv=None, smooth=True, angle=40):
    data = bpy.data.meshes.new('m')
    data.from_pydata([tuple(v) for v in verts], [], [tuple(f) for f in faces])
    if uv is not None:
        layer = data.uv_layers.new()
        for loop in data.loops:
            layer.data[loop.index].uv = uv[loop.vertex_index]
    if smooth:
        data.polygons.foreach_set('use_smooth', [True] * len(data.polygons))
        data.use_auto_smooth = True
        data.auto_smooth_angle = math.radians(angle)
    data.validate()
    obj = bpy.data.objects.new('o', data)
    bpy.context.collection.objects.link(obj)
    if mat:
        data.materials.append(mat)
    return obj


def move(obj, at=(0, 0, 0), turn=(0, 0, 0), size=1):
    """Places an object; `turn` is in degrees, about z alone when it is one number."""
    turn = (0, 0, turn) if isinstance(turn, (int, float)) else turn
    at = (*at, 0) if len(at) == 2 else at
    size = (size,) * 3 if isinstance(size, (int, float)) else size
    obj.matrix_world = (Matrix.Translation(at) @ Matrix.Rotation(math.radians(turn[2]), 4, 'Z')
                        @ Matrix.Rotation(math.radians(turn[1]), 4, 'Y') @ Matrix.Rotation(math.radians(turn[0]), 4, 'X')
                        @ Matrix.Diagonal((*size, 1)) @ obj.matrix_world)
    return obj


def put(build, at=(0, 0, 0), turn=0, size=1, **options):
    """Builds a product and places all its parts as one."""
    before = set(bpy.data.objects)
    build(**options)
    parts = [o for o in bpy.data.objects if o not in before]
    bpy.context.view_layer.update()
    for obj in parts:
        if obj.parent is None:
            move(obj, at, turn, size)
    return parts


def modify(obj, kind, **settings):
    mod = obj.modifiers.new(kind, kind)
    for key, value in settings.items():
        setattr(mod, key, value)
    return obj


def rounded(points, steps=6):
    """A polyline of (x, y[, radius]) with its corners rounded."""
    out = []
    for i, p in enumerate(points):
        here = Vector(p[:2])
        radius = p[2] if len(p) > 2 else 0
        if not radius or i in (0, len(points) - 1):
            out.append(tuple(here))
            continue
        a, b = Vector(points[i - 1][:2]) - here, Vector(points[i + 1][:2]) - here
        a = here + a.normalized() * min(radius, a.length * .49)
        b = here + b.normalized() * min(radius, b.length * .49)
        for s in range(steps + 1):
            t = s / steps
            out.append(tuple(a * (1 - t) ** 2 + here * 2 * t * (1 - t) + b * t * t))
    return out


def flowing(points, steps=8, cyclic=False):
    """A smooth curve through points of any dimension."""
    p = np.array(points, float)
    n = len(p)
    out = []
    for i in range(n if cyclic else n - 1):
        if cyclic:
            a, b, c, d = p[i - 1], p[i], p[(i + 1) % n], p[(i + 2) % n]
        else:
            a, b, c, d = p[max(i - 1, 0)], p[i], p[i + 1], p[min(i + 2, n - 1)]
        for s in range(steps):
            t = s / steps
            out.append(.5 * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t + (3 * b - a - 3 * c + d) * t ** 3))
    if not cyclic:
        out.append(p[-1])
    return [tuple(v) for v in out]


def lathe(profile, mat=None, segments=96, warp=None):
    """Turns a profile of (radius, height), listed from the bottom up on the outside, about z."""
    verts, uv, faces, rings = [], [], [], []
    length = sum(math.dist(a, b) for a, b in zip(profile, profile[1:])) or 1
    run = 0
    for i, (r, z) in enumerate(profile):
        run += math.dist(profile[i - 1], (r, z)) if i else 0
        if r < 1e-5:
            rings.append([len(verts)] * (segments + 1))
            verts.append((0, 0, z))
            uv.append((.5, run / length))
            continue
        rings.append(list(range(len(verts), len(verts) + segments + 1)))
        for s in range(segments + 1):
            a = s / segments * math.tau - math.pi / 2 - math.pi
            k = warp(a, z) if warp else 1
            verts.append((r * k * math.cos(a), r * k * math.sin(a), z))
            uv.append((s / segments, run / length))
    for low, high in zip(rings, rings[1:]):
        for s in range(segments):
            face = [low[s], low[s + 1], high[s + 1], high[s]]
            face = list(dict.fromkeys(face))
            if len(face) > 2:
                faces.append(face)
    obj = mesh(verts, faces, mat, uv)
    modify(obj, 'WELD', merge_threshold=1e-4)
    return obj


def vessel(outside, mat=None, wall=.35, flat=0, **options):
    """A lathe with a wall: `outside` runs from the centre of the foot to the lip; inside it is flat up to a radius."""
    p = np.array(outside, float)
    t = np.gradient(p, axis=0)
    t /= np.maximum(np.linalg.norm(t, axis=1), 1e-9)[:, None]
    inner = p + wall * np.stack([-t[:, 1], t[:, 0]], 1)
    inner[0] = (0, p[0, 1] + wall)
    floor = p[:, 1].min() + wall
    inner = [(r, max(z, floor)) for r, z in inner if r >= 0]
    if flat:
        inner = [v for v in inner if v[0] > flat]
        inner = [(0, inner[0][1] - .12), (flat * .6, inner[0][1] - .1)] + inner
    middle, half = (p[-1] + np.array(inner[-1])) / 2, (p[-1] - np.array(inner[-1])) / 2
    lip = [tuple(middle + half * math.cos(a) + t[-1] * wall / 2 * math.sin(a)) for a in np.linspace(0, math.pi, 8)[1:-1]]
    obj = lathe([tuple(v) for v in p] + lip + inner[::-1], mat, **options)
    obj['inside'] = [float(x) for v in inner for x in v]
    return obj


def fill(cup, level, mat, gap=.01):
    """The liquid or wax standing in a vessel up to a height."""
    inside = np.array(cup['inside']).reshape(-1, 2)
    below = [(max(r - gap, 0), z + gap) for r, z in inside if z < level - .05]
    edge = float(np.interp(level, inside[:, 1], inside[:, 0])) - gap
    below[0] = (0, below[0][1])
    return lathe(below + [(edge, level), (edge - .08, level - .04), (edge * .5, level - .05), (0, level - .05)], mat)


def sweep(path, width, height=None, mat=None, sides=16, cyclic=False, taper=None, up=(0, 0, 1)):
    """A tube along a path, oval when `height` is given; `taper(t)` scales it on its way."""
    p = [Vector(v) for v in path]
    n = len(p)
    height = height or width
    verts, faces, uv = [], [], []
    side = None
    for i, here in enumerate(p):
        ahead = p[(i + 1) % n] if cyclic or i < n - 1 else here
        behind = p[i - 1] if cyclic or i else here
        t = (ahead - behind).normalized()
        if side is None:
            side = t.cross(Vector(up))
            side = side if side.length > 1e-3 else t.cross(Vector((0, 1, .01)))
        side = (side - t * side.dot(t)).normalized()
        other = side.cross(t)
        k = taper(i / (n - 1)) if taper else 1
        for s in range(sides):
            a = s / sides * math.tau
            verts.append(here + side * math.cos(a) * width * k + other * math.sin(a) * height * k)
            uv.append((s / sides, i / n))
    for i in range(n if cyclic else n - 1):
        for s in range(sides):
            j, e = (i + 1) % n, (s + 1) % sides
            faces.append((i * sides + s, i * sides + e, j * sides + e, j * sides + s))
    if not cyclic:
        faces += [tuple(range(sides))[::-1], tuple(range((n - 1) * sides, n * sides))]
    return mesh(verts, faces, mat, uv)


def outline(w, d, radius, steps=8):
    """A rectangle with round corners, centred, as (x, y) points."""
    out = []
    for cx, cy, start in ((1, 1, 0), (-1, 1, 90), (-1, -1, 180), (1, -1, 270)):
        for s in range(steps + 1):
            a = math.radians(start + 90 * s / steps)
            out.append((cx * (w / 2 - radius) + radius * math.cos(a), cy * (d / 2 - radius) + radius * math.sin(a)))
    return out


def slab(shape, height, mat=None, bevel=.15, steps=4):
    """A flat shape of (x, y) points given a height and soft edges."""
    n = len(shape)
    verts = [(x, y, 0) for x, y in shape] + [(x, y, height) for x, y in shape]
    faces = [tuple(range(n))[::-1], tuple(range(n, 2 * n))]
    faces += [(i, (i + 1) % n, n + (i + 1) % n, n + i) for i in range(n)]
    obj = mesh(verts, faces, mat, [(x, y) for x, y, _ in verts], angle=35)
    if bevel:
        modify(obj, 'BEVEL', width=bevel, segments=steps, limit_method='ANGLE', angle_limit=math.radians(50))
    return obj


def box(w, d, h, mat=None, bevel=.15, steps=4):
    x, y = w / 2, d / 2
    return slab([(-x, -y), (x, -y), (x, y), (-x, y)], h, mat, bevel, steps)


def pierce(obj, hole):
    """Cuts a hole the shape of another object, before the edges are softened."""
    soft = obj.modifiers.get('BEVEL')
    width = soft and soft.width
    if soft:
        obj.modifiers.remove(soft)
    modify(obj, 'BOOLEAN', object=hole, solver='EXACT')
    if soft:
        modify(obj, 'BEVEL', width=width, segments=4, limit_method='ANGLE', angle_limit=math.radians(50))
    hole.hide_render = True
    hole['set'] = True


def loft(w, d, radius, profile, mat=None, steps=8, angle=40):
    """Like a lathe, but round a rectangle with round corners; the profile is (inset, height) from the bottom up."""
    verts, uv, faces = [], [], []
    for inset, z in profile:
        r = max(radius - inset, .01)
        ring = outline(max(w - 2 * inset, 2 * r), max(d - 2 * inset, 2 * r), r, steps)
        verts += [(x, y, z) for x, y in ring]
        uv += [(x, z) for x, y in ring]
    n = len(ring)
    for i in range(len(profile) - 1):
        faces += [(i * n + s, i * n + (s + 1) % n, (i + 1) * n + (s + 1) % n, (i + 1) * n + s) for s in range(n)]
    faces += [tuple(range(n))[::-1], tuple(range(len(verts) - n, len(verts)))]
    return mesh(verts, faces, mat, uv, angle=angle)


def wrap(mat, radius, z, w, h, steps=40):
    """A label round the front of a body whose radius is a number or follows from the height."""
    size = radius if callable(radius) else lambda _: radius
    def bend(x, y):
        r = size(z + y) + .015
        a = x / size(z) - math.pi / 2
        return (r * math.cos(a), r * math.sin(a), z + y)
    return picture(w, h, bend, mat, steps)


def picture(w, h, shape, mat, steps=40):
    """A printed sheet: `shape(x, y)` places its points, the image covers it once."""
    obj = sheet(w, h, shape, mat, steps)
    for loop in obj.data.uv_layers[0].data:
        loop.uv = (loop.uv[0] / w, loop.uv[1] / h)
    return obj


def ground(parts):
    """Lowers things until they touch the floor."""
    from studio import bounds
    bpy.context.view_layer.update()
    low = bounds(parts)[:, 2].min()
    for obj in parts:
        move(obj, (0, 0, -low))
    return parts


def ball(radius, mat=None, at=(0, 0, 0), squash=(1, 1, 1), rough=0, grain=.3, seed=0, detail=5):
    """A ball, made uneven by `rough` where given."""
    import bmesh
    b = bmesh.new()
    bmesh.ops.create_icosphere(b, subdivisions=detail, radius=1)
    shift = Vector((seed * 7.1, seed * 3.7, seed))
    for v in b.verts:
        k = 1 + rough * noise.noise(v.co / grain + shift) if rough else 1
        v.co = Vector([c * k * radius * s for c, s in zip(v.co, squash)])
    obj = mesh([v.co for v in b.verts], [[v.index for v in f.verts] for f in b.faces], mat)
    b.free()
    return move(obj, at)


def sheet(w, d, shape, mat=None, steps=80, thick=0):
    """A grid over (-w/2..w/2, -d/2..d/2) whose points `shape(x, y)` puts anywhere."""
    rows = max(2, int(steps * d / w)) if d < w else steps
    verts, uv, faces = [], [], []
    for j in range(rows + 1):
        for i in range(steps + 1):
            u, v = i / steps, j / rows
            verts.append(shape((u - .5) * w, (v - .5) * d))
            uv.append((u * w, v * d))
    for j in range(rows):
        for i in range(steps):
            a = j * (steps + 1) + i
            faces.append((a, a + 1, a + steps + 2, a + steps + 1))
    obj = mesh(verts, faces, mat, uv)
    if thick:
        modify(obj, 'SOLIDIFY', thickness=thick, offset=0)
    return obj


def cloth(path, depth, mat, thick=.4, waves=.1, seed=0):
    """A cloth that follows a path of (x, z) and is `depth` deep, softly uneven."""
    path = np.array(path)
    steps = 40
    verts, uv, faces = [], [], []
    run = 0
    for i, (x, z) in enumerate(path):
        run += math.dist(path[i - 1], (x, z)) if i else 0
        for j in range(steps + 1):
            y = (j / steps - .5) * depth
            p = Vector((x / 6 + seed * 9, y / 6, z / 3))
            wobble = noise.noise_vector(p) * waves
            verts.append((x + wobble.x, y + wobble.y * (1.5 if j in (0, steps) else 1), z + wobble.z * .6))
            uv.append((run, y))
    for i in range(len(path) - 1):
        for j in range(steps):
            a = i * (steps + 1) + j
            faces.append((a, a + 1, a + steps + 2, a + steps + 1))
    obj = mesh(verts, faces, mat, uv)
    modify(obj, 'SOLIDIFY', thickness=thick, offset=0)
    modify(obj, 'BEVEL', width=thick * .4, segments=3, limit_method='ANGLE', angle_limit=math.radians(50))
    return obj


def folded(w, layers, pitch):
    """The path of a cloth folded to and fro, lying on the ground."""
    points = []
    for i in range(layers):
        z = (i + .5) * pitch
        ends = (-w / 2, w / 2) if i % 2 == 0 else (w / 2, -w / 2)
        points += [(ends[0] + (ends[1] - ends[0]) * t, z) for t in np.linspace(0, 1, 24)]
        if i < layers - 1:
            out = math.copysign(pitch / 2, ends[1])
            points += [(ends[1] + out * math.sin(a), z + pitch / 2 - pitch / 2 * math.cos(a)) for a in np.linspace(0, math.pi, 9)[1:-1]]
    return points


def settle(objects, ground, frames=90):
    """Lets things fall into place on the ground or into a bowl, and leaves them there."""
    scene = bpy.context.scene
    scene.frame_set(1)
    if not scene.rigidbody_world:
        bpy.ops.rigidbody.world_add()
    world = scene.rigidbody_world
    world.collection = bpy.data.collections.new('falling')
    world.substeps_per_frame = 12
    world.point_cache.frame_end = frames
    scene.gravity = (0, 0, -400)
    for obj, kind in [(o, 'ACTIVE') for o in objects] + [(o, 'PASSIVE') for o in ground]:
        world.collection.objects.link(obj)
        with bpy.context.temp_override(object=obj, active_object=obj, selected_objects=[obj]):
            if not obj.rigid_body:
                bpy.ops.rigidbody.object_add()
        obj.rigid_body.type = kind
        obj.rigid_body.collision_shape = 'CONVEX_HULL' if kind == 'ACTIVE' else 'MESH'
        obj.rigid_body.use_margin = True
        obj.rigid_body.collision_margin = .01
        obj.rigid_body.friction = .7
        obj.rigid_body.linear_damping = .3
        obj.rigid_body.angular_damping = .5
    for frame in range(1, frames + 1):
        scene.frame_set(frame)
    graph = bpy.context.evaluated_depsgraph_get()
    rest = [o.evaluated_get(graph).matrix_world.copy() for o in objects]
    bpy.ops.rigidbody.world_remove()
    for obj, matrix in zip(objects, rest):
        obj.matrix_world = matrix
    scene.frame_set(1)


def twin(obj, at=(0, 0, 0), turn=0, size=1):
    """A copy that shares the mesh."""
    new = obj.copy()
    bpy.context.collection.objects.link(new)
    new.matrix_world = Matrix()
    return move(new, at, turn, size)


def dice(seed):
    return random.Random(seed)
