"""Materials, printed labels, light, backdrop and camera."""
import math
import subprocess
from functools import lru_cache

import bpy
import numpy as np
from mathutils import Matrix, Vector
from PIL import Image, ImageDraw, ImageFont

RED = '#ee3f3a'
CREAM, SAND, BLUSH, SAGE, SKY, FOG = '#f1ebe1', '#eadfce', '#f2e1d9', '#dfe5d8', '#dde7ea', '#e9eaea'


def rgb(color):
    """'#rrggbb' as linear light."""
    if not isinstance(color, str):
        return (*color[:3], 1)
    c = [int(color[i:i + 2], 16) / 255 for i in (1, 3, 5)]
    return (*[v / 12.92 if v <= .04045 else ((v + .055) / 1.055) ** 2.4 for v in c], 1)


class Nodes:
    """Writes a material's nodes in short: n('TexNoise', Scale=5) gives the node's first output."""

    def __init__(self, tree):
        self.tree = tree

    def __call__(self, kind, *values, out=0, set={}, **inputs):
        node = self.tree.nodes.new('ShaderNode' + kind)
        for key, value in set.items():
            setattr(node, key, value)
        for key, value in [*enumerate(values), *((k.replace('_', ' '), v) for k, v in inputs.items())]:
            if value is None:
                continue
            socket = node.inputs[key]
            if isinstance(value, bpy.types.NodeSocket):
                self.tree.links.new(value, socket)
            else:
                socket.default_value = rgb(value) if isinstance(value, str) else value
        return node.outputs[out]

    def math(self, operation, a, b=None, clamp=False):
        return self('Math', a, b, set={'operation': operation, 'use_clamp': clamp})

    def mix(self, factor, a, b, blend='MIX'):
        return self('MixRGB', factor, a, b, set={'blend_type': blend})

    def ramp(self, factor, *stops):
        """A ramp of (position, value or colour)."""
        socket = self('ValToRGB', factor)
        ramp = socket.node.color_ramp
        while len(ramp.elements) < len(stops):
            ramp.elements.new(1)
        for element, (position, color) in zip(ramp.elements, stops):
            element.position = position
            element.color = rgb(color) if isinstance(color, str) else (color, color, color, 1)
        return socket

    def place(self, scale=(1, 1, 1), source='Object', turn=(0, 0, 0)):
        return self('Mapping', self('TexCoord').node.outputs[source], Scale=scale, Rotation=turn)

    def noise(self, scale, at=None, detail=3, rough=.5, twist=0):
        return self('TexNoise', Vector=at or self.place(), Scale=scale, Detail=detail, Roughness=rough, Distortion=twist)

    def bump(self, height, strength=.3, distance=.1, normal=None):
        return self('Bump', Height=height, Strength=strength, Distance=distance, Normal=normal)


made = []


def material(build):
    """Makes a function of (nodes, options) that returns Principled inputs into a cached material."""
    @lru_cache(None)
    def make(*args, **options):
        mat = bpy.data.materials.new(build.__name__)
        mat.use_nodes = True
        n = Nodes(mat.node_tree)
        shader = mat.node_tree.nodes['Principled BSDF']
        result = build(n, *args, **options)
        if isinstance(result, dict):
            for key, value in result.items():
                socket = shader.inputs[key.replace('_', ' ')]
                if isinstance(value, bpy.types.NodeSocket):
                    mat.node_tree.links.new(value, socket)
                else:
                    socket.default_value = rgb(value) if isinstance(value, str) else value
        else:
            mat.node_tree.links.new(result, mat.node_tree.nodes['Material Output'].inputs[0])
        return mat
    made.append(make)
    return make


@material
def plain(n, color, rough=.5, metal=0, coat=0, soft=0, sheen=0):
    """Plastic, paint, rubber, leather; `soft` lets light into it."""
    return dict(Base_Color=color, Roughness=rough, Metallic=metal, Clearcoat=coat, Subsurface=soft, Sheen=sheen,
                Subsurface_Color=color, Subsurface_Radius=(.6, .35, .25))


@material
def ceramic(n, color='#f4efe6', speckle='#8a6f52', foot=None, rough=.28, amount=.5):
    """Glazed stoneware with iron speckles; below `foot` cm the clay is bare."""
    spots = n.ramp(n.noise(7, detail=1.5), (.69 - .05 * amount, 0.), (.72, 1.))
    fine = n.ramp(n.noise(19, detail=1), (.70 - .05 * amount, 0.), (.74, .8))
    cloudy = n.mix(n.ramp(n.noise(.35), (.3, 0.), (.75, .35)), color, n.mix(.5, color, '#ffffff', 'MULTIPLY'))
    cloudy = n.mix(n.ramp(n.noise(.5), (.35, 0.), (.8, .10)), cloudy, speckle)
    base = n.mix(n.math('MULTIPLY', n.math('MAXIMUM', spots, fine), .75 if amount else 0.), cloudy, speckle)
    roughness, coat = rough, .35
    if foot is not None:
        z = n('SeparateXYZ', n.place(), out=2)
        edge = n.math('ADD', foot, n.math('MULTIPLY', n.math('SUBTRACT', n.noise(1.1), .5), .5))
        bare = n.math('LESS_THAN', z, edge)
        base = n.mix(bare, base, n.mix(n.noise(9), '#c9a884', '#b08c66'))
        roughness = n.mix(bare, (rough,) * 3 + (1,), (.8, .8, .8, 1))
        coat = n.math('MULTIPLY', n.math('SUBTRACT', 1., bare), .35)
    return dict(Base_Color=base, Roughness=roughness, Clearcoat=coat, Clearcoat_Roughness=.08,
                Normal=n.bump(n.noise(1.3, detail=2), .12, .15))


@material
def wood(n, light='#d9b588', dark='#a97c4f', axis=0, rough=.45, scale=1, contrast=1):
    """Oiled wood whose grain runs along `axis`."""
    stretch = [1 * scale] * 3
    stretch[axis] = .07 * scale
    at = n.place(tuple(stretch))
    drift = n.noise(.22, at, detail=2)
    rings = n.math('PINGPONG', n.math('ADD', n.math('MULTIPLY', drift, 7.), n.math('MULTIPLY', n.noise(1.3, at, detail=3), .5)), .5)
    rings = n.ramp(rings, (.0, 0.), (.42, .45), (.5, 1.))
    fibre = [7 * scale] * 3
    fibre[axis] = .35 * scale
    hair = n.noise(1.6, n.place(tuple(fibre)), detail=5, rough=.65)
    pore = n.ramp(n.noise(2.6, n.place(tuple(fibre)), detail=2), (.60, 0.), (.72, 1.))
    tint = n.mix(n.math('MULTIPLY', rings, .6 * contrast), light, dark)
    tint = n.mix(n.ramp(hair, (.3, 0.), (.75, .45 * contrast)), tint, dark)
    tint = n.mix(n.math('MULTIPLY', pore, .35 * contrast), tint, n.mix(.6, dark, '#3a2413'))
    return dict(Base_Color=tint, Roughness=n.ramp(hair, (.2, rough - .06), (.8, rough + .12)), Specular=.4,
                Normal=n.bump(n.math('SUBTRACT', hair, pore), .18, .04))


@material
def fabric(n, color, second=None, pitch=.16, source='UV', rough=.95, sheen=.4, depth=.5, stripe=None, dark=.35):
    """Woven cloth; `stripe` = (every, width, colour) adds stripes across it."""
    at = n.place((1 / pitch,) * 3, source)
    at = n('VectorMath', at, n('VectorMath', n.noise(.25, at, detail=2), (1.2, 1.2, 1.2), set={'operation': 'MULTIPLY'}))
    x, y = n('SeparateXYZ', at, out=0), n('SeparateXYZ', at, out=1)
    wave = lambda v, shift=0.: n.math('SINE', n.math('ADD', n.math('MULTIPLY', v, math.pi), shift))
    weave = n.math('ADD', n.math('MULTIPLY', n.math('MULTIPLY', wave(x), wave(y)), .5), .5)
    slub = n.noise(1, n.place((1 / pitch / 8, 2 / pitch, 1), source), detail=3)
    slub2 = n.noise(1, n.place((2 / pitch, 1 / pitch / 8, 1), source), detail=3)
    thread = n.math('MULTIPLY', n.math('ADD', slub, slub2), .5)
    tint = n.mix(n.ramp(thread, (.35, 0.), (.65, 1.)), n.mix(dark, color, '#000000'), color) if second is None \
        else n.mix(n.ramp(thread, (.42, 0.), (.58, 1.)), color, second)
    if stripe:
        every, width, other = stripe
        y0 = n('SeparateXYZ', n.place(source=source), out=1)
        tint = n.mix(n.math('LESS_THAN', n.math('PINGPONG', y0, every / 2), width / 2), tint, other)
    tint = n.mix(n.ramp(weave, (0., dark), (.5, 0.)), tint, n.mix(.6, color, '#1a120a'))
    return dict(Base_Color=tint, Roughness=rough, Sheen=sheen, Specular=.15,
                Normal=n.bump(n.math('ADD', weave, thread), depth, pitch * .5))


@material
def pile(n, color, second=None, size=.25, depth=1, source='Object'):
    """Terry, felt or wool: a soft tufted face."""
    at = n.place(source=source)
    tuft = n('TexVoronoi', Vector=n('VectorMath', at, n('VectorMath', n.noise(2 / size / 4, at), (size,) * 3, set={'operation': 'MULTIPLY'})),
             Scale=1 / size)
    fuzz = n.noise(3 / size, at, detail=3, rough=.7)
    height = n.math('SUBTRACT', fuzz, tuft)
    tint = n.mix(n.ramp(tuft, (.1, 0.), (.75, .55)), color, n.mix(.45, color, '#20160c'))
    if second:
        tint = n.mix(n.ramp(fuzz, (.45, 0.), (.6, 1.)), tint, second)
    return dict(Base_Color=tint, Roughness=1., Sheen=.8, Specular=.05, Normal=n.bump(height, depth, size * .6))


@material
def metal(n, color='#d4d2ce', rough=.22, brushed=None, grain=.35):
    """Steel, brass, aluminium; brushed along 'round' or an axis number."""
    if brushed is None:
        return dict(Base_Color=color, Metallic=1., Roughness=rough)
    scale = [14.] * 3
    if brushed == 'round':
        scale = [.15, .15, 14.]
    else:
        scale[brushed] = .12
    hair = n.noise(2, n.place(tuple(scale)), detail=4, rough=.7)
    return dict(Base_Color=color, Metallic=1., Roughness=n.ramp(hair, (.3, max(rough - .08, .05)), (.7, rough + .12)),
                Normal=n.bump(hair, grain * .25, .02))


@material
def glass(n, color='#ffffff', rough=0., ior=1.46, shade=.12):
    """Clear glass that lets the light through instead of casting a black shadow."""
    body = n('BsdfGlass', Color=color, Roughness=rough, IOR=ior)
    clear = n('BsdfTransparent', Color=n.mix(shade, color, '#8d8d8d'))
    path = n('LightPath').node.outputs
    through = n.math('MAXIMUM', path['Is Shadow Ray'], path['Is Diffuse Ray'])
    return n('MixShader', through, body, clear)


@material
def liquid(n, color='#c8781e', ior=1.33, shade=.4):
    body = n('BsdfGlass', Color=color, Roughness=0., IOR=ior)
    clear = n('BsdfTransparent', Color=n.mix(shade, '#ffffff', color))
    path = n('LightPath').node.outputs
    return n('MixShader', n.math('MAXIMUM', path['Is Shadow Ray'], path['Is Diffuse Ray']), body, clear)


@material
def coffee(n, radius=3.5, milk=0):
    """A coffee's face: crema with a darker middle, or poured milk."""
    at = n.place()
    flat = n('VectorMath', at, (1, 1, 0), set={'operation': 'MULTIPLY'})
    far = n.math('DIVIDE', n('VectorMath', flat, out=1, set={'operation': 'LENGTH'}), radius)
    far = n.math('ADD', far, n.math('MULTIPLY', n.math('SUBTRACT', n.noise(.9, at, twist=1.5), .5), .35))
    foam = n.ramp(n('TexVoronoi', Vector=at, Scale=6), (.0, .6), (.35, 0.))
    base = n.ramp(far, (.0, '#3b1d0d'), (.62, '#4a2611'), (.86, '#a9713c'), (1., '#c9945a')) if not milk else \
        n.ramp(far, (.30, '#f4e3c8'), (.52, '#e8cda4'), (.60, '#b97c44'), (.95, '#9c6231'))
    return dict(Base_Color=n.mix(n.math('MULTIPLY', foam, .25), base, '#e9c795'), Roughness=.18, Specular=.5)


@material
def skin(n, color, second=None, rough=.35, soft=.15, dots=None, pits=0, pit_size=.22, streak=None, glow=None, coat=.0):
    """Fruit: `second` clouds the colour, `streak` runs from pole to pole, `pits` and `dots` mark the peel."""
    at = n.place()
    tint = n.mix(n.ramp(n.noise(.35, at), (.35, 0.), (.7, 1.)), color, second or color)
    if streak:
        x, y, z = (n('SeparateXYZ', at, out=i) for i in range(3))
        around = n('CombineXYZ', n.math('MULTIPLY', n.math('ARCTAN2', y, x), 9.), n.math('MULTIPLY', z, .14), 0.)
        lines = n.math('ADD', n.math('MULTIPLY', n.noise(2.2, around, detail=4, rough=.7), .45), n.math('MULTIPLY', n.noise(.22, at), .65))
        tint = n.mix(n.ramp(lines, (.50, 0.), (.72, .85)), tint, streak)
    if dots:
        tint = n.mix(n.ramp(n('TexVoronoi', Vector=at, Scale=2.3), (.06, .7), (.10, 0.)), tint, dots)
    normal = None
    if pits:
        dent = n.ramp(n('TexVoronoi', Vector=at, Scale=1 / pit_size, set={'feature': 'SMOOTH_F1'}), (.1, 0.), (.5, 1.))
        normal = n.bump(n.math('ADD', dent, n.math('MULTIPLY', n.noise(2), .4)), pits, .06)
        tint = n.mix(n.ramp(dent, (0., .18), (.6, 0.)), tint, n.mix(.5, color, '#402000'))
    return dict(Base_Color=tint, Roughness=rough, Subsurface=soft, Subsurface_Color=glow or color, Subsurface_Radius=(.8, .35, .15),
                Clearcoat=coat, Clearcoat_Roughness=.1, Specular=.4, **({'Normal': normal} if normal else {}))


@material
def citrus(n, flesh='#f7a11c', rind='#f08a12', pith='#fbe9c4', radius=3.6, parts=10):
    """The cut face of an orange or a lemon, lying in x and y."""
    at = n.place()
    x, y = n('SeparateXYZ', at, out=0), n('SeparateXYZ', at, out=1)
    far = n.math('DIVIDE', n.math('SQRT', n.math('ADD', n.math('MULTIPLY', x, x), n.math('MULTIPLY', y, y))), radius)
    turn = n.math('ADD', n.math('MULTIPLY', n.math('ARCTAN2', y, x), parts / math.tau), n.math('MULTIPLY', n.noise(.5, at), .5))
    edge = n.math('MULTIPLY', n.math('PINGPONG', turn, .5), n.math('MULTIPLY', far, 2.))
    wall = n.ramp(edge, (.03, 1.), (.10, 0.))
    cells = n.noise(1, n('CombineXYZ', n.math('MULTIPLY', turn, 9.), n.math('MULTIPLY', far, 3.), 0.), detail=3, rough=.7)
    tint = n.mix(n.ramp(cells, (.3, 0.), (.7, .7)), flesh, n.mix(.6, flesh, '#ffe39a'))
    tint = n.mix(wall, tint, pith)
    tint = n.mix(n.ramp(far, (.82, 0.), (.86, 1.)), tint, pith)
    tint = n.mix(n.ramp(far, (.945, 0.), (.965, 1.)), tint, rind)
    return dict(Base_Color=tint, Roughness=.22, Subsurface=.25, Subsurface_Color=flesh, Subsurface_Radius=(.8, .4, .1),
                Normal=n.bump(n.math('SUBTRACT', cells, wall), .35, .08))


@material
def rope(n, color='#e9dcc3', twists=400., strands=3.):
    """Twisted cotton along a sweep."""
    uv = n.place(source='UV')
    turn = n.math('ADD', n.math('MULTIPLY', n('SeparateXYZ', uv, out=0), strands), n.math('MULTIPLY', n('SeparateXYZ', uv, out=1), twists))
    strand = n.math('PINGPONG', turn, .5)
    hair = n.noise(9, detail=3)
    return dict(Base_Color=n.mix(n.ramp(strand, (0., .6), (.25, 0.)), n.mix(n.math('MULTIPLY', hair, .3), color, '#b89c74'), '#8a7049'),
                Roughness=.95, Sheen=.4, Normal=n.bump(n.math('ADD', strand, n.math('MULTIPLY', hair, .3)), .9, .12))


@material
def blend(n, low, high, start=0., end=1., axis=2, rough=.5, soft=.1, coat=0.):
    """One colour into another along an axis."""
    z = n('SeparateXYZ', n.place(), out=axis)
    z = n.math('ADD', z, n.math('MULTIPLY', n.math('SUBTRACT', n.noise(1.2), .5), (end - start) * .3))
    t = n.math('DIVIDE', n.math('SUBTRACT', z, start), end - start, clamp=True)
    tint = n.mix(t, low, high)
    return dict(Base_Color=tint, Roughness=rough, Subsurface=soft, Subsurface_Color=tint, Subsurface_Radius=(.5, .5, .2), Clearcoat=coat)


@material
def wax(n, color='#f6ead6'):
    return dict(Base_Color=color, Subsurface=.5, Subsurface_Color=color, Subsurface_Radius=(1.2, .8, .5), Roughness=.45,
                Normal=n.bump(n.noise(.8), .1, .2))


@material
def glow(n, color='#ffcf8a', power=5.):
    """Something that shines: a bulb, a flame, a shade lit from inside."""
    return n('Emission', Color=color, Strength=power)


@material
def shade(n, color='#f5ecdc', power=1.2):
    """A linen lamp shade with the lamp on."""
    thread = n.math('ADD', n.noise(.6, n.place((1, 1, 9), 'Object')), n.noise(.6, n.place((9, 9, .6), 'Object')))
    tint = n.mix(n.ramp(thread, (.8, 0.), (1.2, 1.)), n.mix(.2, color, '#7a5a34'), color)
    cloth = n('AddShader', n('BsdfDiffuse', Color=tint), n('Emission', Color=n.mix(1., tint, '#ffd9a0', 'MULTIPLY'), Strength=power))
    return cloth


@material
def printed(n, image, rough=.6, metal=0, clear=False, coat=0):
    """An image over the UV map; with `clear`, its transparent parts show what is under it."""
    node = n('TexImage', n.place(source='UV'), set={'image': bpy.data.images[image], 'extension': 'EXTEND', 'interpolation': 'Cubic'}).node
    return dict(Base_Color=node.outputs[0], Roughness=rough, Metallic=metal, Clearcoat=coat, **({'Alpha': node.outputs[1]} if clear else {}))


@lru_cache(None)
def font(size, family='Noto Serif CJK SC', style='Regular'):
    name = subprocess.run(['fc-match', '-f', '%{file}|%{index}', f'{family}:style={style}'], capture_output=True, text=True).stdout
    file, index = name.split('|')
    return ImageFont.truetype(file, size, index=int(index) & 0xffff)


def label(lines, size=(600, 600), ground=None, ink='#3b332b', frame=0, paint=None):
    """Prints a label and gives its name. A line is (text, height 0..1 of its middle, size in px[, options of `font`])."""
    key = str((lines, size, ground, ink, frame, paint and paint.__name__))
    if key in label.done:
        return label.done[key]
    image = Image.new('RGBA', size, ground or ink + '00')
    draw = ImageDraw.Draw(image)
    if paint:
        paint(draw, size)
    if frame:
        draw.rectangle([frame, frame, size[0] - frame, size[1] - frame], outline=ink, width=max(2, size[0] // 200))
    for text, height, px, *more in lines:
        options = dict(more[0]) if more else {}
        color, gap = options.pop('ink', ink), options.pop('gap', 0)
        face = font(px, **options)
        width = sum(face.getlength(c) + gap for c in text) - gap
        x = (size[0] - width) / 2
        for c in text:
            draw.text((x, height * size[1]), c, color, face, anchor='lm')
            x += face.getlength(c) + gap
    data = bpy.data.images.new('label', *size, alpha=True)
    data.pixels.foreach_set((np.asarray(image, np.float32)[::-1] / 255).ravel())
    data.pack()
    label.done[key] = data.name
    return data.name


label.done = {}


def reset():
    """An empty studio."""
    bpy.ops.wm.read_factory_settings(use_empty=True)
    for make in made:
        make.cache_clear()
    label.done.clear()
    scene = bpy.context.scene
    scene.render.engine = 'CYCLES'
    cycles = scene.cycles
    cycles.max_bounces, cycles.diffuse_bounces, cycles.glossy_bounces, cycles.transmission_bounces = 18, 3, 12, 16
    cycles.transparent_max_bounces = 12
    cycles.caustics_reflective = cycles.caustics_refractive = False
    cycles.sample_clamp_indirect = 3
    cycles.blur_glossy = .5
    cycles.use_adaptive_sampling = cycles.use_denoising = False
    cycles.light_sampling_threshold = .02


def lamp(at, to, size, power, color='#ffffff', width=None):
    """A soft box. `power` is its brightness, whatever its size and distance."""
    data = bpy.data.lights.new('lamp', 'AREA')
    data.shape, data.size, data.size_y = 'RECTANGLE', width or size, size
    data.color = rgb(color)[:3]
    distance = (Vector(to) - Vector(at)).length
    data.energy = power * distance ** 2 * 10
    obj = bpy.data.objects.new('lamp', data)
    bpy.context.collection.objects.link(obj)
    obj.location = at
    obj.rotation_euler = (Vector(to) - Vector(at)).to_track_quat('-Z', 'Y').to_euler()
    return obj


def world(power=.5, reflect=.8, color='#ffffff', room='interior.exr', turn=0):
    """Even light all round; shiny things mirror a real room instead."""
    scene = bpy.context.scene
    scene.world = bpy.data.worlds.new('world')
    scene.world.use_nodes = True
    tree = scene.world.node_tree
    n = Nodes(tree)
    image = bpy.data.images.load(next(s.path for s in bpy.context.preferences.studio_lights if s.name == room))
    seen = n('TexEnvironment', n('Mapping', n('TexCoord'), Rotation=(0, 0, math.radians(turn))), set={'image': image})
    seen = n.mix(.55, seen, '#ffffff')
    path = n('LightPath').node.outputs
    shader = n('MixShader', path['Is Glossy Ray'], n('Background', Color=color, Strength=power), n('Background', Color=seen, Strength=reflect))
    tree.links.new(shader, tree.nodes['World Output'].inputs[0])


@material
def paper(n, color):
    """Paper that is a little darker lying than standing, as the floor gets more light than the wall."""
    up = n('SeparateXYZ', n('NewGeometry', out=1), out=2)
    return dict(Base_Color=n.mix(n.math('MULTIPLY', up, .30), color, n.mix(1., color, '#a39a92', 'MULTIPLY')), Roughness=.9, Specular=.2)


def backdrop(color=CREAM, reach=100, second=None):
    """A seamless paper sweep behind and under the goods."""
    bend = [(0, reach * (math.sin(a)), reach - reach * math.cos(a)) for a in np.linspace(0, math.pi / 2, 24)]
    curve = [(0, -reach * 8, 0), (0, 0, 0)] + bend[1:] + [(0, reach, reach * 8)]
    verts, faces = [], []
    for _, y, z in curve:
        verts += [(-reach * 12, y + reach, z), (reach * 12, y + reach, z)]
    for i in range(len(curve) - 1):
        faces.append((i * 2, i * 2 + 1, i * 2 + 3, i * 2 + 2))
    from shapes import mesh
    obj = mesh(verts, faces, paper(color))
    obj['set'] = True
    return obj


def bounds(objects):
    graph = bpy.context.evaluated_depsgraph_get()
    points = []
    for obj in objects:
        if obj.type != 'MESH' or obj.get('set'):
            continue
        new = obj.evaluated_get(graph)
        data = new.to_mesh()
        co = np.empty(len(data.vertices) * 3, np.float32)
        data.vertices.foreach_get('co', co)
        m = np.array(new.matrix_world)
        points.append(co.reshape(-1, 3) @ m[:3, :3].T + m[:3, 3])
        new.to_mesh_clear()
    return np.concatenate(points)


def camera(points, up=20, side=0, fill=.74, lens=85, aspect=1, shift=(0, 0), blur=None):
    """Frames the points: they fill `fill` of the picture, moved by `shift` of its width."""
    data = bpy.data.cameras.new('camera')
    data.lens, data.sensor_width = lens, 36
    data.clip_end = 1e5
    obj = bpy.data.objects.new('camera', data)
    bpy.context.collection.objects.link(obj)
    scene = bpy.context.scene
    scene.camera = obj
    scene.render.resolution_x, scene.render.resolution_y = 1000, round(1000 / aspect)
    a, e = math.radians(side), math.radians(up)
    way = np.array((math.sin(a) * math.cos(e), -math.cos(a) * math.cos(e), math.sin(e)))
    obj.rotation_euler = Vector(-way).to_track_quat('-Z', 'Y').to_euler()
    low, high = points.min(0), points.max(0)
    middle, distance = (low + high) / 2, np.linalg.norm(high - low) * lens / 36
    right, top = np.cross((0, 0, 1), way), None
    right /= np.linalg.norm(right)
    top = np.cross(way, right)
    for _ in range(12):
        p = points - (middle + way * distance)
        depth = -p @ way
        x, y = p @ right / depth * lens / 36, p @ top / depth * lens / 36
        size = max(x.max() - x.min(), (y.max() - y.min()) * aspect)
        middle = middle + (right * (x.max() + x.min()) / 2 + top * (y.max() + y.min()) / 2) * distance * 36 / lens
        distance *= size / fill
    data.shift_x, data.shift_y = -shift[0], -shift[1]
    obj.location = middle + way * distance
    if blur:
        data.dof.use_dof = True
        data.dof.focus_distance = distance - np.linalg.norm(high - low) * .1
        data.dof.aperture_fstop = blur
    return obj


def aim(at, width, up=10, side=0, lens=60, blur=None, focus=None):
    """A camera that sees `width` cm at the point `at`, which comes to the middle of the picture."""
    data = bpy.data.cameras.new('camera')
    data.lens, data.sensor_width, data.clip_end = lens, 36, 1e5
    obj = bpy.data.objects.new('camera', data)
    bpy.context.collection.objects.link(obj)
    bpy.context.scene.camera = obj
    a, e = math.radians(side), math.radians(up)
    way = Vector((math.sin(a) * math.cos(e), -math.cos(a) * math.cos(e), math.sin(e)))
    obj.location = Vector(at) + way * width * lens / 36
    obj.rotation_euler = (-way).to_track_quat('-Z', 'Y').to_euler()
    if blur:
        data.dof.use_dof, data.dof.aperture_fstop = True, blur
        data.dof.focus_distance = (Vector(focus or at) - obj.location).dot(-way)
    return obj


def sun(power=3., height=38, from_=-50, soft=.55, color='#fff0dc', leaves=(), wall=30, far=130):
    """Low sun; `leaves` = (x, z, size, turn) of palm leaves outside the picture whose shadows fall there on the wall."""
    data = bpy.data.lights.new('sun', 'SUN')
    data.energy, data.angle, data.color = power, math.radians(soft), rgb(color)[:3]
    obj = bpy.data.objects.new('sun', data)
    bpy.context.collection.objects.link(obj)
    a, e = math.radians(from_), math.radians(height)
    way = Vector((math.sin(a) * math.cos(e), -math.cos(a) * math.cos(e), math.sin(e)))
    facing = (-way).to_track_quat('-Z', 'Y')
    obj.rotation_euler = facing.to_euler()
    for x, z, size, turn in leaves:
        part = palm()
        part.matrix_world = (Matrix.Translation(Vector((x, wall, z)) + way * far) @ facing.to_matrix().to_4x4()
                             @ Matrix.Rotation(math.radians(turn), 4, 'Z') @ Matrix.Scale(size, 4))
        part.visible_camera = part.visible_glossy = part.visible_transmission = part.visible_diffuse = False
        part['set'] = part['leaf'] = True


def palm(length=60, pairs=15):
    """A flat palm leaf from the origin along y."""
    from shapes import mesh
    verts, faces = [(-.4, 0, 0), (.4, 0, 0), (.1, length, 0), (-.1, length, 0)], [(0, 1, 2, 3)]
    for i in range(pairs):
        t = (i + 1) / pairs
        reach = length * .42 * math.sin(math.pi * (.18 + .74 * t)) ** .8
        for s in (-1, 1):
            root, lean = Vector((0, length * (.12 + .86 * t) - (1.2 if s > 0 else 0), 0)), math.radians(58 - 34 * t)
            along = Vector((s * math.sin(lean), math.cos(lean), 0))
            across = Vector((-along.y, along.x, 0)) * reach * .055
            tip = root + along * reach - Vector((0, reach * .10, 0))
            middle = root + along * reach * .45
            faces.append(tuple(range(len(verts), len(verts) + 4)))
            verts += [root, middle + across, tip, middle - across]
    return mesh(verts, faces, plain('#4f6b3f'))


def room(wall=CREAM, floor=None, depth=30, low=0):
    """A wall at y = `depth` and a table or a floor, a colour or a material."""
    from shapes import mesh
    for mat, corners in ((wall, [(-900, depth, low - 300), (900, depth, low - 300), (900, depth, 900), (-900, depth, 900)]),
                         (floor or wall, [(-900, -900, low), (900, -900, low), (900, depth, low), (-900, depth, low)])):
        mesh(corners, [(0, 1, 2, 3)], plain(mat, .9) if isinstance(mat, str) else mat)['set'] = True


def light(size, key=1., fill=.27, side=-1, warm='#fff3e4', reflect=.8, paper=.45):
    """The house light for things of about `size` cm: a big warm window on the left, a bright room, a rim strip."""
    to = (0, 0, size * .3)
    lamp((side * size * 2.4, -size * .7, size * 2.5), to, size * 1.25, .62 * key, warm)
    lamp((-side * size * 2.6, size * .6, size * 1.5), to, size * 1.8, .10 * key, '#f3f7ff', width=size * .7)
    lamp((0, -size * .2, size * 4), (0, size * 3.2, size * .9), size * 1.6, paper * key, warm)
    world(fill, reflect)
