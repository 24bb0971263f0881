"""The goods of the shop and their pictures. Each function builds one product; `shot` says how it is photographed."""
from mathutils import noise as field

from shapes import *
from studio import *

SHOTS = {}
OAK = dict(light='#dcb98c', dark='#ab7f51')
WALNUT = dict(light='#8d623f', dark='#573822')


def shot(name, make, **look):
    """A picture: what stands in it and how the camera looks (see `photograph` in render.py)."""
    SHOTS[name] = (make, look)


def brand(size, ink='#3b332b', text='生活馆', height=.5, **options):
    """The shop's name over a line in Chinese, as label lines."""
    return [('TESSAMO', height - .18, size, {'family': 'Noto Sans CJK SC', 'style': 'Bold', 'gap': size // 5, 'ink': ink}),
            (text, height + .22, round(size * .78), {'gap': size // 6, 'ink': ink})]


# --- Kitchen and table ---

def cup(glaze='#f0e8da', milk=0, drink=True, handle=True):
    body = vessel(flowing([(0, 0), (2.4, 0), (2.9, .15), (3.6, 1.2), (4.05, 3.5), (4.1, 6), (4.0, 8.2)]), ceramic(glaze, foot=1.0), wall=.36)
    if handle:
        sweep(flowing([(3.85, 0, 6.9), (5.2, 0, 7.1), (6.4, 0, 6.2), (6.5, 0, 4.4), (5.4, 0, 2.8), (3.8, 0, 2.3)]), .42, .68, ceramic(glaze),
            up=(0, 1, 0))
    if drink:
        fill(body, 7.3, brew() if drink == 'tea' else coffee(3.7, milk))


shot('cup-1', cup, up=26, side=-22, tint=CREAM)


@material
def brew(n):
    """Tea: darker where the cup is deeper."""
    far = n('VectorMath', n('VectorMath', n.place(), (1, 1, 0), set={'operation': 'MULTIPLY'}), out=1, set={'operation': 'LENGTH'})
    return dict(Base_Color=n.ramp(n.math('DIVIDE', far, 3.7), (.3, '#a85a14'), (.8, '#c07420'), (1., '#e0a552')), Roughness=.04, Specular=.6,
        Clearcoat=.6)


def bowl(glaze='#f2ece0', inside=None, size=1):
    """A rice bowl."""
    body = vessel(rounded([(0, .5), (2.3, .5), (2.5, 0), (2.95, 0), (3.1, .9, .3), (3.4, .95)], 3)
                  + flowing([(3.5, 1.0), (4.9, 2.2), (5.7, 4.0), (6.0, 6.0)]), ceramic(glaze, foot=.42), wall=.3, flat=3.5)
    move(body, size=size)
    return body


def bowls():
    for i, glaze in enumerate(('#d9dfd2', '#f3ecdf', '#e9cfc0')):
        put(bowl, (-3.2, 3, i * 2.0), 40 * i, glaze=glaze)
    put(bowl, (6.2, -4.5), 10, glaze='#b9c7c4')


def chopsticks(tones=WALNUT, length=23):
    """A pair lying along x."""
    for s in (-1, 1):
        sweep([(-length / 2, s * .5, .35), (length / 2, s * .9, .35)], .36, mat=wood(**tones, axis=0), sides=12, taper=lambda t: .5 + .5 * t)


def rice():
    """A bowl of rice."""
    put(bowl, glaze='#b9c7c4')
    grain = ball(.33, skin('#fffaf0', rough=.35, soft=.4, glow='#fff6e4'), squash=(.42, .42, 1), detail=2)
    lathe([(0, 3), (5.3, 4.6), (4.6, 6.0), (2.8, 7.0), (0, 7.4)], skin('#fffaf0', rough=.35, soft=.4, glow='#fff6e4'))
    d = dice(1)
    for i in range(1500):
        a, r = d.random() * math.tau, 5.2 * d.random() ** .5
        z = float(np.interp(r, [0, 2.8, 4.6, 5.3], [7.4, 7.0, 6.0, 4.9]))
        twin(grain, (r * math.cos(a), r * math.sin(a), z + d.uniform(-.05, .14)), (d.uniform(50, 130), 0, d.random() * 360))
    bpy.data.objects.remove(grain)


shot('bowl-1', bowls, up=30, side=0, tint=SAND)


def plate(glaze='#f1eadd', radius=12.5, foot=True):
    k = radius / 12.5
    vessel([(r * k, z) for r, z in rounded([(0, .5), (6.6, .5), (6.8, 0), (7.3, 0), (7.6, .6, .4), (10.0, .9, 1.2), (12.5, 2.4)], 8)],
           ceramic(glaze, foot=.35 if foot else None), wall=.42, flat=7.9 * k)


def plates():
    for i in range(3):
        put(plate, (0, 0, i * .62), glaze='#f1eadd')
    put(plate, (0, 0, 2.05), glaze='#b8c4bb', radius=8.6, foot=False)


shot('plate-1', plates, up=38, tint=CREAM, fill=.8)


def teapot(glaze='#c9d3c8', cane='#c79b62'):
    coat = ceramic(glaze, foot=.7)
    lathe(flowing([(0, .2), (3.2, 0), (3.8, .2), (6.3, 2.2), (7.2, 4.8), (6.4, 7.6), (4.2, 9.2), (3.4, 9.4), (3.3, 9.1), (0, 9.0)]), coat)
    lid = flowing([(0, 9.25), (3.5, 9.25), (3.65, 9.45), (2.9, 10.0), (1.2, 10.5), (.55, 10.7), (.5, 11.1), (1.0, 11.6), (.9, 12.1), (0, 12.3)])
    lathe(lid, ceramic(glaze))
    sweep(flowing([(5.8, 0, 3.6), (8.2, 0, 4.4), (9.6, 0, 6.6), (10.6, 0, 8.9), (11.6, 0, 9.5)]), 1.0, 1.15, ceramic(glaze), up=(0, 1, 0), sides=28,
          taper=lambda t: 1.45 - .85 * t)
    ball(.42, plain('#2c211a', .9), (11.75, 0, 9.58), (.35, 1, 1))
    for x in (-4.6, 4.6):
        sweep([(x, .75 * math.cos(a), 8.7 + .95 * math.sin(a)) for a in np.linspace(-.4, math.pi + .4, 20)], .28, mat=ceramic(glaze))
    sweep(flowing([(-4.6, 0, 9.5), (-5.6, 0, 12.5), (-3.6, 0, 16.2), (0, 0, 17.4), (3.6, 0, 16.2), (5.6, 0, 12.5), (4.6, 0, 9.5)]), .42, .55,
        wood(cane, '#94683a', axis=0, scale=2), up=(0, 1, 0))


shot('teapot-1', teapot, up=16, side=14, tint=SAND)


def glass_cup(drink='latte'):
    """A double-wall glass."""
    g = glass()
    outer = flowing([(0, 0), (2.6, 0), (3.3, .3), (4.0, 2.2), (4.25, 5), (4.1, 8), (4.0, 9.6)])
    inner = flowing([(0, 1.3), (1.6, 1.35), (2.9, 2.3), (3.5, 4.4), (3.6, 7), (3.72, 9.62)])
    body = [(r - .16, z + (.16 if z < .3 else 0)) for r, z in outer if r > .16]
    lathe(outer + [(3.9, 9.78), (3.78, 9.76)] + [(3.72, 9.62)] + inner[::-1][1:], g)
    cavity = [(0, .18)] + body[:-2] + [(3.86, 9.4)] + [(r + .15, max(z - .15, 0)) for r, z in inner[::-1][2:-1]] + [(0, 1.14)]
    lathe(cavity[::-1], g)
    if drink:
        top = 8.1
        wet = [(max(r - .01, 0), z + .01) for r, z in inner if z < top]
        edge = float(np.interp(top, [z for _, z in inner], [r for r, _ in inner])) - .01
        if drink == 'latte':
            lathe(wet + [(edge, top), (edge - .1, top - .06), (0, top - .06)], latte_mat())
        else:
            lathe([(r + .03 if r else 0, z - .02) for r, z in wet] + [(edge + .03, top), (0, top)], liquid('#f3c27c'))


def latte_mat():
    return blend('#f1dfc4', '#7a4524', 2.5, 6.6, rough=.25, soft=.1)


shot('glass-1', glass_cup, up=14, tint=SAND)


def thermos(color='#8fa396', cap='#c79b68'):
    paint = plain(color, .42, coat=.05)
    steel = metal(rough=.25, brushed='round')
    lathe(rounded([(0, 0), (3.3, 0, .3), (3.45, .5, .2), (3.45, 17, 1.6), (2.7, 19, .8), (2.65, 19.6), (0, 19.6)]), paint)
    lathe([(0, 19.5), (2.75, 19.5), (2.75, 20.1), (0, 20.1)], steel)
    lathe(rounded([(0, 20.1), (2.95, 20.1, .15), (2.95, 23.6, .5), (0, 23.8)]), wood(cap, '#9a6e42', axis=2))
    sweep(flowing([(2.8, 0, 22.8), (4.2, 0, 23.4), (4.7, 0, 21.8), (3.9, 0, 19.4), (2.75, 0, 19.8)]), .09, .45, plain('#a8703f', .6), up=(0, 1, 0))
    wrap(printed(label(brand(74, '#ffffff'), (500, 300), ink='#ffffff'), .5, clear=True), 3.45, 9.6, 4.4, 2.64)


shot('thermos-1', thermos, up=10, side=-12, tint=SAGE, fill=.8)


def kettle(color='#e9dcc6'):
    paint = plain(color, .35, coat=.1)
    black = plain('#2a2725', .45)
    steel = metal(rough=.2, brushed='round')
    lathe(rounded([(0, 0), (8.2, 0, .4), (8.2, 1.3, .5), (7.4, 1.6), (0, 1.6)]), black)
    lathe(rounded([(0, 1.8), (7.6, 1.8), (7.6, 2.4), (0, 2.4)]), steel)
    lathe(rounded([(0, 2.4), (7.6, 2.4, .5), (7.5, 4, 1), (5.4, 16.6, 1.2), (4.9, 17.4), (0, 17.4)]), paint)
    lathe(rounded([(0, 17.3), (4.85, 17.3, .2), (4.7, 17.9, .5), (1, 18.5), (.6, 18.6), (.6, 19.0), (1.4, 19.4, .2), (1.4, 20.3, .4), (0, 20.4)]),
        paint)
    lathe([(0, 18.5), (.9, 18.5), (.9, 18.9), (0, 18.9)], metal('#c99a55', .25))
    sweep(flowing([(6.4, 0, 5.2), (9.4, 0, 5.6), (10.9, 0, 8.4), (11.2, 0, 12.6), (12.4, 0, 15.9), (14.6, 0, 16.6)]), .75, .75, paint, up=(0, 1, 0),
        sides=28,
          taper=lambda t: 1.35 - .65 * min(1, t * 1.4))
    ball(.42, plain('#1a1715', .9), (14.62, 0, 16.62), (.3, 1, 1))
    sweep(flowing([(-5.2, 0, 16.0), (-9.4, 0, 16.8), (-12.0, 0, 15.6), (-12.4, 0, 12.0), (-11.6, 0, 7.2)]), .62, 1.0,
        wood('#a8744a', '#6d4528', axis=2), up=(0, 1, 0), sides=24)
    sweep([(-4.8, 0, 15.8), (-6.6, 0, 16.3)], .75, 1.15, black, up=(0, 1, 0))


shot('kettle-1', kettle, up=12, side=8, tint=FOG)


def board(w=36, d=21, tones=OAK, thick=1.9):
    """A cutting board with a grip, lying along x."""
    grip = [(w / 2 - .3, 2.6), (w / 2 + 2.4, 2.0), (w / 2 + 7.6, 2.1), (w / 2 + 9.6, 1.6), (w / 2 + 10.4, 0)]
    half = [(x, y) for x, y in outline(w, d, 3.2) if x < w / 2 - 1e-6 or abs(y) > 4]
    edge = flowing(grip, 6)
    right = [p for p in half if p[1] > 0 and p[0] > 0]
    left = [p for p in half if p[0] < 0]
    lower = [p for p in half if p[1] < 0 and p[0] > 0]
    shape = lower + [(x, -y) for x, y in edge] + edge[::-1][1:] + right + left
    obj = slab(shape, thick, wood(**tones, axis=0, scale=.8), bevel=.35)
    hole = lathe([(0, -1), (.9, -1), (.9, 4), (0, 4)], segments=40)
    move(hole, (w / 2 + 7.6, 0))
    pierce(obj, hole)
    x = w / 2 + 7.6
    sweep(flowing([(x, 0, .1), (x + 1.6, .3, .2), (x + 3.6, 1.3, .25), (x + 6.4, 1.2, .2), (x + 7.2, 0, .15), (x + 6.2, -1.2, .2), (x + 3.4, -.9, .3),
        (x + 1.6, -.1, thick + .2), (x, 0, thick + .12), (x - .3, 0, thick - .3)]),
          .16, mat=plain('#7a4a2a', .7))


shot('board-1', lambda: put(board, turn=28), up=48, tint=CREAM, fill=.86)


def pan(food=False):
    iron = cast_iron()
    vessel(rounded([(0, 0), (10.2, 0, .8), (12.2, 4.6)], 8), iron, wall=.55)
    shape = flowing([(11.4, 1.3), (14, 1.15), (20, 1.45), (23.4, 1.7), (24.6, 1.2), (24.9, 0)], 6)
    grip = slab([(x, -y) for x, y in shape] + shape[::-1][1:], 1.0, iron, bevel=.42)
    hole = lathe([(0, -1), (.75, -1), (.75, 4), (0, 4)], segments=40)
    move(hole, (22.6, 0))
    pierce(grip, hole)
    move(grip, (0, 0, 3.3))
    ear = slab([(-11.6, -3), (-13.6, -2.2), (-14.2, 0), (-13.6, 2.2), (-11.6, 3)], .9, iron, bevel=.4)
    move(ear, (0, 0, 3.4))
    if food:
        fried_egg((-2.6, 2.8, .56))
        put(fried_egg, (3.4, -2.4, .57), 100)


@material
def cast_iron(n):
    grain = n.noise(7, detail=4, rough=.7)
    return dict(Base_Color='#2a2928', Roughness=n.ramp(grain, (.3, .36), (.7, .52)), Specular=.6, Normal=n.bump(grain, .35, .05))


def fried_egg(at=(0, 0, 0)):
    white = ball(1, skin('#fffaf0', rough=.25, soft=.4, glow='#fff6e4'), squash=(4.3, 3.9, .38), rough=.14, grain=.7)
    yolk = ball(1.55, skin('#f6a21c', rough=.15, soft=.3, coat=.5), (.3, .2, .3), (1, 1, .55))
    for part in (white, yolk):
        move(part, at)


shot('pan-1', lambda: put(pan, turn=-32, food=True), up=42, tint=SAND, fill=.86)


def tray(w=38, d=25, tones=OAK):
    """A serving tray with two cut-out grips."""
    grain = wood(**tones, axis=0, scale=.8)
    loft(w, d, 3, [(.35, 0), (0, .3), (0, 1.0), (.2, 1.0)], grain)
    rim = loft(w, d, 3, [(.9, .2), (.15, .2), (0, .4), (0, 4.3), (.15, 4.5), (.75, 4.5), (.9, 4.3), (.9, .2)], grain)
    for x in (-1, 1):
        hole = move(loft(4, 8, .7, [(0, 0), (0, 1.5)], grain), (x * w / 2, 0, 2.2))
        pierce(rim, hole)


def tea_set():
    put(tray, turn=-18)
    put(cup, (-7, -1.5, 1), 40, glaze='#c9d3c8', drink=True)
    put(cup, (5.5, 3, 1), -30, glaze='#f0e8da')


shot('tray-1', tea_set, up=34, tint=CREAM, fill=.84)


# --- Living ---

def sprig(height=30, leaves=16, lean=4, seed=1, color='#8fa58c', leaf_size=2.0):
    """A eucalyptus twig standing at the origin."""
    d = dice(seed)
    turn = d.random() * math.tau
    way = lambda t: (lean * t ** 2 * 2 * math.cos(turn) + .6 * math.sin(5 * t + seed), lean * t ** 2 * 2 * math.sin(turn), height * t)
    sweep([way(t) for t in np.linspace(0, 1, 24)], .16, mat=plain('#8a7454', .8), taper=lambda t: 1.2 - .8 * t, sides=8)
    mat = blend(color, '#b9c7ac', -1, 3, axis=0, rough=.6, soft=.05)
    for i in range(leaves):
        t = .38 + .62 * i / leaves
        k = leaf_size * (1.25 - .65 * (i / leaves)) * d.uniform(.85, 1.15)
        leaf = sheet(2 * k, 1.7 * k, lambda x, y: (x + k, y * (1 - (x / k) ** 2 * .92) ** .5, .16 * x * x / k - .14 * abs(y)), mat, 14)
        move(leaf, way(t), (d.uniform(-30, 30), -d.uniform(15, 55), i * 137.5 + d.uniform(-20, 20)))


def vase(glaze='#efe6d8', twigs=5):
    vessel(flowing([(0, 0), (3.6, 0), (4.6, .4), (7.2, 4.6), (7.4, 8.8), (5.0, 13.4), (2.9, 16.2), (2.7, 18), (3.3, 20)]), matte_clay(glaze), wall=.4)
    for i in range(twigs):
        put(sprig, (.9 * math.cos(i * 2.2), .9 * math.sin(i * 2.2), 8), i * 72, height=27 + 3 * (i % 3), lean=4 + 1.5 * (i % 2), seed=i + 1)


@material
def matte_clay(n, color):
    grain = n.noise(14, detail=4, rough=.7)
    rings = n.noise(2, n.place((.02, .02, 1.2)), detail=2)
    return dict(Base_Color=n.mix(n.ramp(grain, (.3, .14), (.7, 0.)), color, '#a58a68'), Roughness=.85, Specular=.3,
                Normal=n.bump(n.math('ADD', n.math('MULTIPLY', grain, .5), rings), .35, .08))


shot('vase-1', vase, up=8, tint=BLUSH, fill=.88)


def lamp_table(glaze='#b9c4b4', on=.35, cord=True):
    lathe(flowing([(0, 0), (4.2, 0), (5, .4), (6.6, 4), (6.5, 8), (4.4, 12.4), (2, 15), (1.5, 16.4), (0, 16.4)]), matte_clay(glaze))
    brass = metal('#cfa669', .25)
    lathe([(0, 16.2), (1.1, 16.2), (1.1, 18.6), (.5, 18.9), (.5, 21), (0, 21)], brass)
    vessel([(11.5, 17.5), (11.3, 19), (8.2, 33.4), (8.1, 34)], shade(power=on), wall=.12)
    lathe([(11.52, 17.4), (11.62, 17.4), (11.55, 18.0), (11.45, 18.0)], plain('#e9dcc4', .9))
    ball(2.2, glow('#ffd79a', 9 * on), (0, 0, 24))
    if cord:
        cable((5, 3), (-18, 14))


def cable(a, b, color='#d9cdb8', z=.3):
    sweep(flowing([(a[0], a[1], z + .3), (a[0] * .4 + b[0] * .6, a[1] + 6, z), (b[0] * .7 + a[0] * .3, b[1] - 3, z), (*b, z),
        (b[0] - 60, b[1] + 4, z)]), .28, mat=rope(color, 60.))['set'] = True


shot('lamp-1', lamp_table, up=8, tint=SAND, fill=.8)


def pendant(color='#c98f6f', on=1.0):
    """Hangs from z = 60."""
    vessel(flowing([(17, 0), (16.6, 2.4), (14.2, 7.4), (9.2, 11.8), (3.8, 14.0), (2.4, 14.6)], 10), plain(color, .45, coat=.05), wall=.25)
    brass = metal('#cfa669', .25)
    lathe(rounded([(0, 14), (2.5, 14), (2.5, 16.4, .3), (1.2, 18.6, .4), (.4, 19.2), (0, 19.2)]), brass)
    sweep([(0, 0, 19), (0, 0, 60)], .28, mat=rope('#b9a88c', 50.))
    ball(3.4, glow('#ffe6bd', 7 * on), (0, 0, 1.2))
    lathe([(0, 9), (1.6, 9), (1.6, 14), (0, 14)], brass)


shot('pendant-1', pendant, up=-13, tint=SAND, fill=.8, floor=-160, crop=(0, 0, 30), shift=(0, -.03))


def stool(tones=OAK):
    grain = wood(**tones, axis=0, scale=.6)
    lathe(rounded([(0, 42.2), (13, 42.2, 1), (15.8, 43.2, 1.1), (15.6, 45.6, .8), (0, 45.0)], 8), grain)
    for i in range(4):
        a = math.radians(45 + 90 * i)
        top, foot = Vector((9.2 * math.cos(a), 9.2 * math.sin(a), 43)), Vector((14.6 * math.cos(a), 14.6 * math.sin(a), 0))
        sweep([top.lerp(foot, t) for t in np.linspace(0, 1, 12)], 1.55, mat=wood(**tones, axis=2, scale=.8), sides=28, taper=lambda t: 1.05 - .35 * t)
    for z, turn in ((14, 0), (17.5, 90)):
        k = 9.2 + 5.4 * (43 - z) / 43
        for s in (-1, 1):
            a, b = (k * .707, s * k * .707, z), (-k * .707, s * k * .707, z)
            move(sweep([Vector(a).lerp(Vector(b), t) for t in (0, .25, .5, .75, 1)], .75, mat=grain), turn=turn)


shot('stool-1', lambda: put(stool, turn=18), up=16, tint=CREAM, fill=.84)


def dial(draw, size):
    c = size[0] / 2
    for i in range(60):
        a = math.radians(i * 6)
        r0, r1, w = (c * .83, c * .90, 7) if i % 5 == 0 else (c * .87, c * .90, 3)
        draw.line([c + r0 * math.sin(a), c - r0 * math.cos(a), c + r1 * math.sin(a), c - r1 * math.cos(a)], '#4a4038', w)
    for h in range(1, 13):
        a = math.radians(h * 30)
        draw.text((c + c * .67 * math.sin(a), c - c * .67 * math.cos(a)), str(h), '#3b332b', font(92, 'Noto Sans CJK SC', 'Medium'), anchor='mm')


def clock(color='#e7b8a0', tones=None):
    """An alarm clock with its face to the front."""
    paint = plain(color, .35, coat=.15)
    brass = metal('#cfa669', .25)
    shell = lathe(rounded([(0, -2.4), (4.6, -2.4, .8), (5.4, -1.4, .6), (5.4, 1.9, .3), (5.1, 2.2, .1), (4.9, 2.0), (4.9, 1.6), (0, 1.6)]), paint)
    face = picture(9.8, 9.8, lambda x, y: (x, y, 1.63), printed(label([('TESSAMO', .66, 30, {'gap': 5})], (1000, 1000), paint=dial), clear=True))
    ground = lathe([(0, 1.55), (4.95, 1.6), (0, 1.61)], plain('#fbf7ee', .6))
    hands = [slab([(-.17, -.8), (.17, -.8), (.12, 2.4), (-.12, 2.4)], .08, plain('#3b332b', .4), 0),
        slab([(-.13, -.9), (.13, -.9), (.08, 3.7), (-.08, 3.7)], .08, plain('#3b332b', .4), 0),
             slab([(-.05, -1.2), (.05, -1.2), (.03, 3.9), (-.03, 3.9)], .05, plain(RED, .4), 0)]
    for hand, turn, z in zip(hands, (55, -60, 160), (1.8, 1.9, 2.0)):
        move(hand, (0, 0, z), turn)
    pin = lathe([(0, 1.7), (.28, 1.7), (.28, 2.15), (0, 2.2)], brass)
    lens = lathe([(0, 2.1), (4.95, 2.1), (4.95, 2.16), (0, 2.2)], glass())
    for part in (shell, face, ground, *hands, pin, lens):
        move(part, (0, 0, 6.6), (90, 0, 0))
    for s in (-1, 1):
        sweep([(s * 2.9, 0, 2.6), (s * 3.9, 0, .3)], .42, mat=brass, taper=lambda t: 1 - .3 * t)
        ball(.42, brass, (s * 3.95, 0, .4))
        bell = lathe(rounded([(0, 1.6), (.1, 1.6), (1.6, 1.0, .8), (2.1, 0), (1.95, 0), (1.5, .8, .6), (0, 1.4)]), brass)
        move(bell, (s * 3.0, 0, 11.7), (0, s * 28, 0))
        sweep([(s * 2.3, 0, 10.8), (s * 3.1, 0, 12.4)], .2, mat=brass)
    sweep(flowing([(-1.3, 0, 12.0), (-1.0, 0, 14.2), (0, 0, 14.8), (1.0, 0, 14.2), (1.3, 0, 12.0)]), .22, mat=brass)


shot('clock-1', clock, up=8, side=-16, tint=BLUSH, fill=.74)


def flame(z):
    core = lathe(flowing([(0, 0), (.28, .25), (.42, .8), (.28, 1.6), (.1, 2.3), (0, 2.7)]), glow('#ffb14a', 14), 24)
    move(core, (0, 0, z))
    core.visible_shadow = False


def candle(lit=True, ink='#3b332b', tint='#f4ead8', text='桂花 · 雪松'):
    body = vessel(rounded([(0, 0), (3.9, 0, .7), (4.0, 9.2)], 8), glass(), wall=.28)
    fill(body, 6.9, wax(tint), gap=-.02)
    sweep([(0, 0, 6.4), (.05, 0, 7.6), (.16, 0, 8.1)], .09, mat=plain('#2a211b', .9), sides=8)
    if lit:
        flame(7.7)
    wrap(printed(label([('TESSAMO', .30, 60, {'family': 'Noto Sans CJK SC', 'style': 'Bold', 'gap': 14}), (text, .52, 46, {'gap': 6}),
        ('SCENTED CANDLE  220 g', .74, 25, {'gap': 4})], (600, 480), '#fbf7ef', ink, 16), .8), 4.0, 4.0, 4.9, 3.9)


shot('candle-1', candle, up=14, tint=SAND, fill=.7)


def diffuser(color='#f6dcb4', text='白茶'):
    g = glass()
    body = vessel(rounded([(0, 0), (3.7, 0, .9), (3.7, 7.6, 1.6), (1.3, 9.0, .8), (1.25, 10.6)], 8), g, wall=.32)
    fill(body, 5.6, liquid(color, shade=.3), gap=-.03)
    lathe(rounded([(1.28, 9.5), (1.62, 9.5), (1.62, 11.0, .15), (.7, 11.0)]), wood(**OAK, axis=2))
    for i in range(7):
        a = i * .9 + .3
        sweep([(-.5 * math.cos(a), -.5 * math.sin(a), 8), (2.6 * math.cos(a), 2.6 * math.sin(a), 23 + i % 3)], .16,
            mat=wood('#e6cfa6', '#b8935f', axis=2), sides=12)
        sweep([(-.5 * math.cos(a), -.5 * math.sin(a), 8), (-1.8 * math.cos(a), -1.8 * math.sin(a), .8)], .15, mat=wood('#d9b27a', '#a67a45', axis=2),
            sides=8)
    wrap(printed(label([('TESSAMO', .28, 54, {'family': 'Noto Sans CJK SC', 'style': 'Bold', 'gap': 10}), (text, .54, 80, {'gap': 16}),
        ('REED DIFFUSER 150 ml', .8, 26, {'gap': 3})], (520, 460), '#fbf7ef'), .8), 3.7, 3.7, 4.0, 3.54)


shot('diffuser-1', diffuser, up=10, tint=SAGE, fill=.86)


def succulent(color='#9db79a', tip='#d98f86', size=1, rings=34):
    mat = blend(color, tip, 1.6, 3.1, axis=0, rough=.55, soft=.2)
    for i in range(rings):
        t = i / rings
        k = (1.15 - .8 * t) * size
        leaf = ball(1, mat, detail=4)
        for v in leaf.data.vertices:
            x, y, z = v.co
            u = (x + 1) / 2
            w = (math.sin(math.pi * min(u * .86 + .08, 1)) ** .8) * (1 - u ** 6 * .7)
            v.co = (u * 3.1, y * w * 1.05, z * w * .34 + .5 * u * u + .18 * (y * w) ** 2)
        move(leaf, (0, 0, .9 * t * size), (0, -(8 + 74 * t ** 1.15), i * 137.508), k)


def planter(glaze='#e6d3c3'):
    vessel(rounded([(0, 0), (4.0, 0, .6), (5.0, 8.4)], 6), matte_clay(glaze), wall=.45)
    lathe([(0, 7.2), (4.5, 7.2), (4.4, 7.5), (0, 7.6)], pile('#5a4534', '#3b2a1e', size=.5, depth=1.))
    put(succulent, (0, 0, 7.9), size=1.75)


shot('planter-1', planter, up=24, tint=SAGE, fill=.72)


def basket(radius=14, height=19, color='#e8dac0', band='#b58d5e'):
    """Coiled cotton rope."""
    pitch = .95
    turns = int(height / pitch)
    bulge = lambda z: radius * (1 + .07 * math.sin(math.pi * min(z / height, 1)))
    ring = lambda first, last, mat: sweep([(bulge(t * pitch) * math.cos(t * math.tau) + .08 * field.noise((t * 6, 0, 1)),
        bulge(t * pitch) * math.sin(t * math.tau), pitch * (t + .5) + .08 * field.noise((t * 5, 3, 1)))
                                           for t in np.linspace(first, last, int((last - first) * 90))], .52, mat=mat, sides=12)
    split = turns * .42
    ring(0, split, rope(band, 45. * split, 2.))
    ring(split, turns, rope(color, 45. * (turns - split), 2.))
    lathe([(0, .2), (radius, .2), (radius, .6), (0, .6)], rope(band))
    for s in (-1, 1):
        sweep(flowing([(s * (radius + .4), -4.5, height - 3), (s * (radius + 1.2), -4, height + 1.5), (s * (radius + 1.2), 0, height + 4),
            (s * (radius + 1.2), 4, height + 1.5), (s * (radius + .4), 4.5, height - 3)]), .62, mat=plain('#a3683a', .6))


shot('basket-1', lambda: put(basket, turn=35), up=22, tint=CREAM, fill=.8)


def cushion(color='#c98f6f', second=None, stripe=None, w=44, puff=9.5, seed=0):
    """A cushion lying flat."""
    mat = fabric(color, second, pitch=.42, stripe=stripe)
    def side(sign):
        def shape(x, y):
            u, v = abs(x) / (w / 2), abs(y) / (w / 2)
            dome = (max(1 - u ** 2.6, 0) * max(1 - v ** 2.6, 0)) ** .52
            pull = 1 - .055 * (1 - u * u) * v ** 3
            pull2 = 1 - .055 * (1 - v * v) * u ** 3
            wrinkle = field.noise((x / 7 + seed, y / 7, sign)) * .5 * (1 - dome) + field.noise((x / 13, y / 13, sign + seed)) * .5
            return (x * pull2, y * pull, sign * dome * (puff + wrinkle) + puff)
        return shape
    for s in (1, -1):
        modify(sheet(w, w, side(s), mat, 90), 'SUBSURF', levels=1, render_levels=1)
    edge = [(x * (1 - .055 * (1 - (y / w * 2) ** 2) * abs(x / w * 2) ** 3), y * (1 - .055 * (1 - (x / w * 2) ** 2) * abs(y / w * 2) ** 3), puff)
            for x, y in [(a * w / 2, b * w / 2) for a,
                b in [(t, -1) for t in np.linspace(-1, 1, 30)] + [(1, t) for t in np.linspace(-1, 1, 30)] + [(t, 1) for t in np.linspace(1, -1,
                30)] + [(-1, t) for t in np.linspace(1, -1, 30)]]]
    sweep(edge, .38, mat=fabric(color, pitch=.3), cyclic=True, sides=10)


def standing_cushion(lean=72, **options):
    ground(put(lambda: put(cushion, turn=(lean, 0, 0), **options)))


shot('cushion-1', lambda: put(standing_cushion, turn=-14), up=12, tint=SAND, fill=.74)


def towel(color='#e8dccb', w=27, d=17, layers=4, seed=0, pitch=1.5):
    path = folded(w - pitch, layers, pitch)
    cloth(path, d, pile(color, size=.28), pitch * .86, .35, seed)


def towels(colors=('#cfd8cf', '#f1eadf', '#e3c4b3', '#b9a58f')):
    z = 0
    for i, color in enumerate(colors):
        put(towel, (.4 * (-1) ** i, 0, z), 180 * (i % 2) + (-1) ** i * 1.5, color=color, seed=i)
        z += 5.7


shot('towel-1', lambda: put(towels, turn=-32), up=16, tint=SKY, fill=.76)


def blanket(color='#c9b39a', stripe=(9., 1.2, '#f1e8da'), fringe=True):
    path = folded(36, 4, 2.1)
    cloth(path, 27, fabric(color, pitch=.5, stripe=stripe, depth=.9), 1.7, .7, 3)
    if fringe:
        yarn = rope(color, 14.)
        for i in range(46):
            y = -13.2 + 26.4 * i / 45
            d = dice(i)
            x = -17.8
            sweep(flowing([(x, y, 7.4), (x - 1.4, y + d.uniform(-.2, .2), 6.9), (x - 2.4, y + d.uniform(-.5, .5), 5.4),
                (x - 2.5, y + d.uniform(-.7, .7), 3.4)]), .17, mat=yarn, sides=8)


shot('blanket-1', lambda: put(blanket, turn=38), up=24, tint=BLUSH, fill=.8)


@material
def carpet(n, ground='#e9dfce', line='#a9785a', other='#6f8079'):
    """Wool with lozenges, over the UV map in centimetres."""
    uv = n.place(source='UV')
    uv = n('VectorMath', uv, n('VectorMath', n.noise(1.1, uv), (.7, .7, .7), set={'operation': 'MULTIPLY'}))
    x, y = (n.math('PINGPONG', n('SeparateXYZ', uv, out=i), 12.) for i in (0, 1))
    far = n.math('ADD', x, y)
    band = lambda a, b: n.math('MULTIPLY', n.math('GREATER_THAN', far, a), n.math('LESS_THAN', far, b))
    tint = n.mix(band(10.6, 13.4), ground, line)
    tint = n.mix(band(0., 3.6), tint, other)
    tint = n.mix(band(20.6, 24.), tint, line)
    fuzz = n.noise(4, uv, detail=4, rough=.7)
    tint = n.mix(n.ramp(fuzz, (.3, .35), (.65, 0.)), tint, n.mix(.5, tint, '#3a2a1a'))
    return dict(Base_Color=tint, Roughness=1., Sheen=.5, Specular=.05, Normal=n.bump(fuzz, 1., .5))


def rug(rolled=True):
    flat = [(x, .6) for x in np.linspace(-48, 42, 60)]
    if rolled:
        spiral = []
        for a in np.linspace(0, math.tau * 2.7, 110):
            r = 9.2 - a * .28 * 1.5
            spiral.append((42 + r * math.sin(a), .6 + 9.2 - r * math.cos(a)))
        flat += spiral[1:]
    cloth(flat, 62, carpet(), 1.1, .25, 2)
    yarn = rope('#e9dfce', 10.)
    for i in range(64):
        y, d = -30.5 + 61 * i / 63, dice(i)
        sweep([(-47.8, y, .6), (-50, y + d.uniform(-.4, .4), .4), (-52.4, y + d.uniform(-.8, .8), .3)], .32, mat=yarn, sides=8)


shot('rug-1', lambda: put(rug, turn=-38), up=32, tint=CREAM, fill=.88)


# --- Good food ---

def citrus_fruit(color='#f39018', second='#f6a52a', long=1., radius=3.7, leaf=True, seed=0):
    """An orange, or a lemon when `long`."""
    peel = skin(color, second, rough=.34, soft=.12, pits=.55, pit_size=.26, glow='#ff9a20')
    fruit = ball(radius, peel, rough=.035, grain=.9, seed=seed)
    for v in fruit.data.vertices:
        x, y, z = v.co / radius
        if long > 1:
            tip = math.exp(-((1 - abs(z)) / .10)) * .16
            v.co = Vector((x, y, z * long + math.copysign(tip, z))) * radius
        else:
            dent = .10 * math.exp(-(x * x + y * y) / .05) * (1 if z > 0 else .5)
            v.co = Vector((x, y, z * .95 - math.copysign(dent, z))) * radius
    parts = [fruit]
    top = radius * (.85 if long == 1 else long + .14)
    parts.append(ball(.42, plain('#6f7d3c', .8), (0, 0, top), (1, 1, .45), rough=.4))
    if leaf:
        parts.append(move(greenery(6.2, 2.9), (.1, 0, top + .1), (10, -18, 25)))
    for part in parts:
        move(part, (0, 0, radius * (.92 if long == 1 else long)))


def greenery(length, width, color='#5d8a3a'):
    leaf = sheet(length, width, lambda x, y: (x + length / 2, y * max(1 - abs(x / length * 2) ** 2.2, 0) ** .8,
                                             -.10 * (x + length / 2) ** 2 / length * 2 + abs(y) * .25 + .05 * math.sin(x * 3)), leafy(color), 24)
    return leaf


@material
def leafy(n, color):
    y = n.math('ABSOLUTE', n('SeparateXYZ', n.place(), out=1))
    vein = n.ramp(n.math('ADD', y, n.math('MULTIPLY', n.noise(1), .05)), (.03, 1.), (.12, 0.))
    tint = n.mix(n.noise(.6), color, n.mix(.5, color, '#9dbf5a'))
    return dict(Base_Color=n.mix(n.math('MULTIPLY', vein, .5), tint, '#bcd18a'), Roughness=.38, Subsurface=.05, Subsurface_Color=color)


def half_citrus(flesh='#f7a11c', rind='#f08a12', radius=3.6, parts=10):
    """Half a fruit, its cut face up."""
    lathe([(0, -radius * .93)] + [(radius * math.sin(a), -radius * .93 * math.cos(a)) for a in np.linspace(.1, math.pi / 2 - .02, 24)],
          skin(rind, rough=.34, pits=.5, pit_size=.26, glow='#ff9a20'))
    lathe([(radius, -.05), (radius * .985, .03), (radius * .9, .05), (radius * .5, .02), (0, -.06)], citrus(flesh, rind, radius=radius, parts=parts))


def cut(build=half_citrus, lean=62, **options):
    ground(put(build, turn=(lean, 0, 0), **options))


def oranges():
    put(citrus_fruit, (-3.9, 1.6), 20, seed=1)
    put(citrus_fruit, (3.6, 3.4), 200, seed=2, leaf=False)
    put(cut, (2.6, -4.6), 14)


shot('orange-1', oranges, up=22, tint=SAND, fill=.78)


def lemons():
    whole = lambda **o: citrus_fruit('#f6cf2e', '#f8dc50', long=1.22, radius=2.9, leaf=False, **o)
    ground(put(lambda: put(whole, turn=(0, 82, 0), seed=3), (-3.6, 2.4), 25))
    ground(put(lambda: put(whole, turn=(0, 84, 0), seed=5), (3.4, 3.6), -35))
    put(cut, (2.0, -3.4), 18, flesh='#f5e07a', rind='#f4cb2a', radius=2.85, parts=9)
    put(lambda: ground([greenery(5, 2.4)]), (-1.6, -2.2), 200)


shot('lemon-1', lemons, up=24, tint=SKY, fill=.78)


def apple(color='#b5141f', second='#c3242a', streak='#d8682f', seed=0, leaf=True):
    shape = flowing([(0, .7), (.5, .45), (1.3, .15), (2.4, .8), (3.5, 2.8), (3.85, 4.6), (3.4, 6.4), (2.3, 7.1), (1.2, 6.9), (.5, 6.3), (0, 6.0)], 10)
    lobes = lambda a, z: 1 + .016 * math.cos(5 * a + seed) * max(0, 1.2 - z / 5) + .02 * math.sin(a * 2 + seed)
    lathe(shape, skin(color, second, rough=.24, soft=.06, streak=streak, dots='#f0d9a0', glow='#d8452e', coat=.25), warp=lobes)
    sweep(flowing([(0, 0, 5.9), (.1, 0, 7.2), (.5, .1, 8.3)]), .17, mat=plain('#5b4026', .8), taper=lambda t: .8 + .5 * t, sides=10)
    if leaf:
        move(greenery(4.6, 2.3), (.2, 0, 7.4), (15, -25, -20))


def apples():
    put(apple, (-4, 1.5), 10)
    put(apple, (4.1, 2.6), 120, seed=2, leaf=False)
    put(apple, (.6, -4.4), 250, seed=4, leaf=False, color='#b5141f', second='#cf4a2c')


shot('apple-1', apples, up=20, tint=SAGE, fill=.76)


def cherry(at=(0, 0, 0), turn=0, seed=0):
    fruit = ball(1.25, skin('#8f0f1d', '#5e0813', rough=.12, soft=.08, glow='#c01828', coat=.6), rough=.02, grain=1, seed=seed, detail=4)
    for v in fruit.data.vertices:
        x, y, z = v.co / 1.25
        v.co = Vector((x * 1.04, y * (.96 - .03 * math.cos(3 * x)), z * .93 - (.28 * math.exp(-(x * x + y * y) / .07) if z > 0 else 0))) * 1.25
    return move(fruit, at, turn)


def cherries():
    d = dice(4)
    spots = [(-2.1, 0, 1.15), (1.0, -1.2, 1.15), (3.6, 1.0, 1.15), (-.4, 2.4, 1.15), (-4.4, 2.2, 1.15), (-.5, .2, 3.1)]
    tops = [(-.6, .8, 8.6), (-.6, .8, 8.6), (4.6, 2.2, 7.6), (4.6, 2.2, 7.6), (-5.6, 3, 7.2), (2.2, 1, 9.2)]
    for i, (spot, top) in enumerate(zip(spots, tops)):
        cherry(spot, d.random() * 360, i)
        foot = Vector(spot) + Vector((0, 0, .95))
        middle = foot.lerp(Vector(top), .5) + Vector((d.uniform(-1.1, 1.1), d.uniform(-.5, .5), .5))
        sweep(flowing([foot, middle, top]), .07, mat=blend('#8aa04a', '#7b6a35', 3, 9, rough=.5), taper=lambda t: .9 + .5 * t, sides=8)
    move(greenery(5.2, 2.6), (-.6, .8, 8.5), (20, 10, 200))


def cherry_bowl():
    body = put(bowl, glaze='#f3ecdf')[0]
    d = dice(9)
    model = cherry()
    fruit = [twin(model, (d.uniform(-2.5, 2.5), d.uniform(-2.5, 2.5), 5 + i * .5), (d.uniform(-50, 50), d.uniform(-50, 50), 0)) for i in range(44)]
    bpy.data.objects.remove(model)
    base = box(80, 80, 1)
    move(base, (0, 0, -1))
    bpy.context.view_layer.update()
    settle(fruit, [body, base], 110)
    bpy.data.objects.remove(base)
    for obj in fruit:
        m = obj.matrix_world
        if m.translation.z < 2 and m.translation.xy.length > 5:
            bpy.data.objects.remove(obj)
        elif m.translation.z > 5.2 and (m.to_3x3() @ Vector((0, 0, 1))).z > .1:
            bend = d.uniform(-1.5, 1.5)
            sweep(flowing([m @ Vector(p) for p in ((0, 0, .9), (.3, .1, 2.6), (bend, .6, 4.8))]), .085, mat=plain('#8aa04a', .5),
                taper=lambda t: .9 + .5 * t, sides=8)


shot('cherry-1', cherry_bowl, up=32, tint=SAGE, fill=.78)
shot('cherry-2', cherries, up=24, tint=BLUSH, fill=.74)


def avocado(half=False):
    shape = flowing([(0, 0), (1.2, .15), (2.7, 1.3), (3.3, 3.2), (3.0, 5.2), (2.1, 7.3), (1.4, 8.8), (.7, 9.6), (0, 9.8)], 10)
    peel = skin('#33451f', '#22301a', rough=.38, soft=0., pits=.9, pit_size=.34)
    if not half:
        return lathe(shape, peel)
    pts = [(r, z) for r, z in shape]
    outlined = [(r, z) for r, z in pts] + [(-r, z) for r, z in pts[::-1][1:-1]]
    shell = lathe(pts, peel)
    for v in shell.data.vertices:
        v.co.y = abs(v.co.y) * .96
    middle = (0, 4.2)
    verts, faces, uv = [(0, .55, 3.2)], [], [(0, 0)]
    n = len(outlined)
    for k in (.42, .62, .85, .965, 1.):
        for r, z in outlined:
            x, y = middle[0] + (r - middle[0]) * k, middle[1] + (z - middle[1]) * k
            verts.append((x, .02 if k > .9 else -.04, y))
            uv.append((k, 0))
    faces += [(0, 1 + (i + 1) % n, 1 + i) for i in range(n)]
    for ring in range(4):
        a, b = 1 + ring * n, 1 + (ring + 1) * n
        faces += [(a + i, a + (i + 1) % n, b + (i + 1) % n, b + i) for i in range(n)]
    mesh(verts, faces, avocado_flesh(), uv)
    ball(1.62, skin('#8a5a33', '#6f4526', rough=.3, soft=.05, coat=.2), (0, .05, 3.3), (1, .95, 1.08), rough=.05)


@material
def avocado_flesh(n):
    k = n('SeparateXYZ', n.place(source='UV'), out=0)
    k = n.math('ADD', k, n.math('MULTIPLY', n.math('SUBTRACT', n.noise(.9), .5), .10))
    tint = n.ramp(k, (.45, '#eedd8c'), (.78, '#dfdc86'), (.90, '#a9bf55'), (.97, '#7f9a3a'), (1., '#4a5f28'))
    return dict(Base_Color=tint, Roughness=.32, Subsurface=.2, Subsurface_Color='#e2e08a', Subsurface_Radius=(.5, .5, .2),
                Normal=n.bump(n.noise(1.5), .15, .1))


def avocados():
    ground(put(lambda: put(avocado, turn=(0, 78, 0)), (-4.6, 5.2), 28))
    ground(put(lambda: put(avocado, turn=(-62, 0, 0), half=True), (-4.2, -3.6), -14))
    ground(put(lambda: put(avocado, turn=(-58, 0, 0), half=True), (4.6, -3.0), 16))


shot('avocado-1', avocados, up=34, tint=CREAM, fill=.78)


def egg(color='#d9a57c', seed=0):
    shape = [(2.15 * math.sin(a) * (1 - .10 * math.cos(a)), -2.85 * math.cos(a)) for a in np.linspace(0, math.pi, 40)]
    shape[0], shape[-1] = (0, shape[0][1]), (0, shape[-1][1])
    return lathe(shape, skin(color, rough=.5, soft=.15, dots='#a86f48' if color != '#f3ebdf' else None, glow='#f0b48c'))


def egg_tray(columns=5, rows=2):
    """Moulded paper with a nest for each egg."""
    pitch = 5.0
    w, d = columns * pitch + 1.6, rows * pitch + 1.6
    def press(x, y):
        wx = math.cos((x / pitch + (0 if columns % 2 else .5)) * math.tau)
        wy = math.cos((y / pitch + (0 if rows % 2 else .5)) * math.tau)
        inside = min(1, max(0, (w / 2 - abs(x)) / .9)) * min(1, max(0, (d / 2 - abs(y)) / .9))
        return (x, y, 2.6 - inside * (.9 * (wx + wy) * .75 + .35))
    sheet(w, d, press, pile('#b9ad9b', '#a39784', size=.14, depth=.35), 140, .3)
    loft(w, d, .8, [(.0, 0), (.0, 2.6), (-.5, 2.75), (-.5, 2.55), (.0, 2.4)], pile('#b9ad9b', '#a39784', size=.14, depth=.35))
    for i in range(columns):
        for j in range(rows):
            d0 = dice(i * 7 + j)
            put(egg, ((i - (columns - 1) / 2) * pitch, (j - (rows - 1) / 2) * pitch, 4.15), (d0.uniform(-7, 7), d0.uniform(-7, 7), d0.random() * 360),
                color=('#d9a57c', '#cf9468', '#e3b794', '#d8a078')[(i * 3 + j) % 4])


shot('egg-1', lambda: put(egg_tray, turn=24), up=32, tint=SAND, fill=.84)


def honey(text='百花蜜'):
    body = vessel(rounded([(0, 0), (3.7, 0, .9), (3.9, 7.2, 1.3), (3.1, 8.4, .5), (3.05, 9.4)], 8), glass(), wall=.22)
    fill(body, 8.3, liquid('#ffc65a', 1.45, .5), gap=-.03)
    lathe(rounded([(0, 9.1), (3.4, 9.1), (3.4, 10.7, .25), (0, 10.8)]), wood(**OAK, axis=0))
    wrap(printed(label([(text, .42, 150, {'gap': 12}), ('TESSAMO', .70, 44, {'family': 'Noto Sans CJK SC', 'style': 'Bold', 'gap': 8}),
        ('500 g', .84, 32)], (600, 520), '#fbf4e2', frame=18), .8), lambda z: 3.72 + .025 * z, 3.6, 5.2, 4.5)


def dipper():
    grain = wood(**OAK, axis=2)
    ridges = [(0, 0), (.6, .05)] + [(1.15 - .10 * abs(i - 4) + (.0 if s else -.38), .3 + i * .42 + s * .21) for i in range(8) for s in (0, 1)] + [(.5,
        3.8)]
    lathe(ridges + [(.38, 4.2), (.36, 13.5), (.5, 14), (.3, 14.5), (0, 14.6)], grain)


def honey_set():
    put(honey, (0, 0), 0)
    ground(put(lambda: put(dipper, turn=(0, 88, 0)), (-1.6, -6.4), -12))


shot('honey-1', honey_set, up=16, side=-6, tint=SAND, fill=.76)


def leaves_band(draw, size):
    for i in range(9):
        x = size[0] * (i + .5) / 9
        for s in (-1, 1):
            draw.ellipse([x - 16 + s * 17, size[1] * .84, x + 16 + s * 17, size[1] * .84 + 58], outline='#d8c48e', width=3)


def tea(color='#2f5d50', text='明前龙井'):
    paint = plain(color, .4, coat=.1)
    lathe(rounded([(0, 0), (4.1, 0, .25), (4.1, 9.4), (0, 9.4)]), paint)
    lathe(rounded([(0, 9.3), (4.2, 9.3), (4.2, 12.4, .35), (3.4, 12.5), (3.3, 12.7), (0, 12.8)]), metal('#d8b577', .28))
    wrap(printed(label([(text, .40, 118, {'gap': 18, 'ink': '#f3e6c4'}),
        ('TESSAMO', .64, 40, {'family': 'Noto Sans CJK SC', 'style': 'Bold', 'gap': 10, 'ink': '#f3e6c4'})],
                       (760, 620), color, '#d8b577', 20, leaves_band), .5), 4.1, 4.7, 7.4, 6.0)


def tea_leaves(n=60, spread=4.5, seed=1):
    d = dice(seed)
    mats = [plain(c, .7) for c in ('#5d7342', '#4b6136', '#72854c')]
    for i in range(n):
        r, a = spread * abs(d.gauss(0, .45)), d.random() * math.tau
        curl = sweep(flowing([(-.8, 0, .1), (-.2, d.uniform(-.2, .2), .28), (.8, d.uniform(-.2, .2), .12)], 5), .16, .07, mats[i % 3], sides=6,
            taper=lambda t: math.sin(math.pi * t) + .15)
        move(curl, (r * math.cos(a), r * math.sin(a) * .6, d.uniform(0, .5) * max(0, 1 - r / spread)), (0, d.uniform(-15, 15), d.random() * 360))


def tea_tins():
    put(tea, (-2, 0))
    put(tea_leaves, (5.6, -4.2))


shot('tea-1', tea_tins, up=14, tint=SAGE, fill=.74)


def even(shape, count):
    """The same closed outline with `count` points at equal steps."""
    p = np.array([*shape, shape[0]])
    run = np.concatenate([[0], np.cumsum(np.linalg.norm(np.diff(p, axis=0), axis=1))])
    at = np.linspace(0, run[-1], count, endpoint=False)
    return list(zip(np.interp(at, run, p[:, 0]), np.interp(at, run, p[:, 1])))


def pouch(color='#c9a27a', w=13, h=23, d=7.5, label_image=None):
    """A bag that stands on its own, sealed at the top."""
    mat = plain(color, .62)
    def ring(z):
        t = z / h
        depth = d * (1 - max(0, (t - .45) / .55) ** 1.4) + .25
        return w * (1 - .03 * math.sin(math.pi * t)), depth
    steps, around = 60, 160
    verts, faces, uv = [], [], []
    for i in range(steps + 1):
        z = h * i / steps
        ww, dd = ring(z)
        r = min(.9, dd * .48)
        base = even(outline(ww, dd, r), around)
        for j, (x, y) in enumerate(base):
            crease = .28 * field.noise((x / 3.2, z / 3.5, y / 9)) * math.sin(math.pi * min(z / h * 1.05, 1))
            k = 1 + (crease / max(dd, 2)) * 1.6
            verts.append((x, y * k, z))
            uv.append((j / len(base), z / h))
    n = len(base)
    for i in range(steps):
        faces += [(i * n + s, i * n + (s + 1) % n, (i + 1) * n + (s + 1) % n, (i + 1) * n + s) for s in range(n)]
    faces += [tuple(range(n))[::-1], tuple(range(steps * n, steps * n + n))]
    mesh(verts, faces, mat, uv)
    def front(z):
        return -ring(z)[1] / 2
    if label_image:
        lw, lh, z0 = w * .72, w * .72 * 1.15, h * .40
        def shape(x, y):
            z = z0 + y
            crease = .28 * field.noise((x / 3.2, z / 3.5, front(z) / 9)) * math.sin(math.pi * min(z / h * 1.05, 1))
            k = 1 + (crease / max(ring(z)[1], 2)) * 1.6
            return (x, front(z) * k - .06, z)
        picture(lw, lh, shape, printed(label_image, .7))
    tie = ring(h - 2.2)[1] + .12
    box(w + .1, tie, .9, plain('#3b332b', .5), .1).location = (0, 0, h - 2.2)


def bean(at=(0, 0, 0), turn=0, seed=0):
    """A roasted coffee bean."""
    obj = ball(1, skin('#4a2a17', '#331a0d', rough=.32, soft=0., coat=.15), detail=4)
    for v in obj.data.vertices:
        x, y, z = v.co
        z = z * .42 if z > 0 else z * .62
        if z > 0:
            z = z * .7 - .17 * math.exp(-((y + .12 * math.sin(x * 3)) / .10) ** 2)
        v.co = (x * .58, y * .42, z * .42 + .2)
    return move(obj, at, turn)


def beans(n=26, spread=5, seed=2):
    d, placed = dice(seed), []
    while len(placed) < n:
        r, a = spread * d.random() ** .6, d.random() * math.tau
        p = (r * math.cos(a), r * math.sin(a) * .55)
        if all(math.dist(p, q) > 1.02 for q in placed):
            placed.append(p)
            flip = d.random() < .35
            obj = bean((0, 0, 0), (180 if flip else d.uniform(-14, 14), d.uniform(-14, 14), 0))
            move(obj, (*p, .42 if flip else .08), d.random() * 360)


def coffee_bag(color='#c9a27a'):
    art = label([('COFFEE', .20, 62, {'family': 'Noto Sans CJK SC', 'style': 'Bold', 'gap': 16}), ('云南小粒', .44, 122, {'gap': 8}),
        ('中度烘焙 · 坚果 可可', .64, 38, {'gap': 2}),
                 ('TESSAMO  250 g', .84, 34, {'family': 'Noto Sans CJK SC', 'gap': 4})], (640, 736), '#f8f1e4', frame=20)
    pouch(color, label_image=art)


def coffee_set():
    put(coffee_bag, (0, 0), 8)
    put(beans, (5.4, -8.4), n=24)


shot('coffee-1', coffee_set, up=12, tint=CREAM, fill=.78)


def chocolate_bar(columns=6, rows=3, color='#4a2716'):
    """A bar of squares, lying along x."""
    mat = skin(color, rough=.3, soft=.04, glow='#6d3a20', coat=.1)
    pitch = 2.6
    box(columns * pitch, rows * pitch, .55, mat, .1)
    for i in range(columns):
        for j in range(rows):
            x, y = (i - (columns - 1) / 2) * pitch, (j - (rows - 1) / 2) * pitch
            move(loft(2.4, 2.4, .12, [(0, .5), (.34, .98), (.42, 1.0), (.55, .94), (.9, .94)], mat, 3, 25), (x, y))


def sleeve(x0, x1, w, text='黑巧 72%'):
    art = label([('TESSAMO', .26, 44, {'family': 'Noto Sans CJK SC', 'style': 'Bold', 'gap': 10, 'ink': '#f4e3c4'}),
        (text, .56, 112, {'gap': 10, 'ink': '#f4e3c4'})], (1000, 640), '#a5372c', '#f4e3c4', 24)
    length = x1 - x0
    mid = (x0 + x1) / 2
    move(box(length, w, 1.5, plain('#a5372c', .55), .12), (mid, 0, -.02))
    picture(length * .97, w * .95, lambda x, y: (mid + x, y, 1.5), printed(art, .55))


def chocolate():
    put(chocolate_bar)
    sleeve(-8.6, 1.2, 8.5)
    foil = metal('#e3c58a', .3)
    sheet(3.4, 8.6, lambda x, y: (x + 2.2, y, 1.25 + .16 * field.noise((x * 1.5, y * 1.3, 0)) + .25 * math.exp(-(x - 1.7) ** 2 * 4)), foil, 60)


def chocolates():
    put(chocolate, (0, 2), 14)
    for i, (x, y, turn) in enumerate(((4.6, -6.0, 20), (7.7, -4.6, 66), (6.2, -5.4, 130))):
        put(chocolate_bar, (x, y, 0 if i < 2 else 1.0), turn, columns=1, rows=1)


shot('chocolate-1', lambda: put(chocolates, turn=12), up=40, tint=BLUSH, fill=.84)


def almond(color='#a8683a'):
    obj = ball(1, skin(color, '#8f5329', rough=.6, soft=.05, streak='#8a4f27'), detail=4)
    for v in obj.data.vertices:
        x, y, z = v.co
        taper = 1 - .35 * (x + .2) if x > -.2 else 1
        v.co = (x * 1.25, y * .72 * taper, z * .42 * taper + .02 * math.sin(9 * y))
    return obj


def cashew():
    return sweep(flowing([(-1.0, -.5, 0), (-.75, .2, 0), (0, .55, 0), (.75, .2, 0), (1.05, -.45, 0)], 6), .40, .44,
        skin('#ecd3a4', '#dfbf88', rough=.5, soft=.2), sides=18,
                 taper=lambda t: max(.12, math.sin(math.pi * (t * .9 + .05)) ** .45), up=(0, 0, 1))


def hazelnut():
    return ball(.85, skin('#b5773f', '#9a5f2e', rough=.4, soft=.05), squash=(1, 1, 1.05), rough=.04, detail=4)


def nuts(n=150):
    """A bowl heaped with nuts, some beside it."""
    body = put(bowl, glaze='#c3cdc4', size=1.25)[0]
    d = dice(6)
    kinds = [almond(), cashew(), hazelnut()]
    any_way = lambda: (d.random() * 360, d.random() * 360, d.random() * 360)
    falling = [twin(kinds[i % 3], (d.uniform(-3.2, 3.2), d.uniform(-3.2, 3.2), 7 + i * .32), any_way()) for i in range(n)]
    falling += [twin(kinds[i % 2], at, (0, 0, d.random() * 360)) for i,
        at in enumerate(((8.8, -3.6, .7), (11.2, -5.2, .7), (8.0, -6.6, .7), (10.6, -8.0, .7), (5.0, -8.6, .7), (13.4, -3.2, .7)))]
    for obj in kinds:
        bpy.data.objects.remove(obj)
    base = box(80, 80, 1)
    move(base, (0, 0, -1))
    bpy.context.view_layer.update()
    settle(falling, [body, base], 110)
    bpy.data.objects.remove(base)
    for obj in falling:
        if obj.matrix_world.translation.xy.length > 15:
            bpy.data.objects.remove(obj)


shot('nuts-1', nuts, up=34, tint=SAND, fill=.8)


def nuts_jar(kind=0):
    """A cork jar, filled to the shoulder."""
    vessel(rounded([(0, 0), (4.0, 0, .7), (4.0, 10.5, 1), (3.4, 11.8)], 8), glass(), wall=.2)
    lathe(rounded([(0, 11.2), (3.3, 11.2), (3.5, 13.4, .2), (0, 13.4)]), wood('#d9b07c', '#b98a56', axis=0))
    model = (almond, cashew, hazelnut)[kind]()
    d = dice(kind)
    for i in range(210):
        a, r = d.random() * math.tau, 3.3 * d.random() ** .35
        twin(model, (r * math.cos(a), r * math.sin(a), 1 + 8.6 * i / 210), (d.random() * 360, d.random() * 360, d.random() * 360), .85)
    bpy.data.objects.remove(model)


# --- Bath and care ---

def soap(color='#e6d9bf', band=True, text='燕麦'):
    loft(8.2, 5.4, 1.2, [(.9, 0), (.25, .2), (0, .8), (0, 1.9), (.25, 2.45), (.9, 2.65), (1.15, 2.6), (1.2, 2.55)], wax(color), 8)
    if band:
        art = label([(text, .40, 120, {'gap': 20}), ('TESSAMO', .70, 42, {'family': 'Noto Sans CJK SC', 'style': 'Bold', 'gap': 8})], (600, 640),
            '#fbf7ee')
        loft(4.6, 5.52, .8, [(0, .1), (0, 2.5), (.2, 2.72), (.3, 2.72)], plain('#fbf7ee', .8))
        picture(4.4, 4.6, lambda x, y: (x, y, 2.76), printed(art, .8))


def soaps():
    put(soap, (0, 0, 0), 4, color='#b9c9b2', band=False)
    put(soap, (.3, .1, 2.65), -9, color='#e8c9b8', band=False)
    put(soap, (0, 0, 5.3), 6, color='#efe3cb')
    put(soap, (8.2, -4.2), 40, color='#c9b79c', band=False)


shot('soap-1', soaps, up=30, tint=SKY, fill=.76)


def pump(z, color='#2f2a26'):
    """The pump of a bottle whose neck ends at z; it points to the right."""
    mat = plain(color, .35)
    lathe(rounded([(0, z - 1.2), (1.55, z - 1.2, .1), (1.55, z + .9, .25), (.8, z + 1.1), (.75, z + 1.6), (.32, z + 1.7), (.32, z + 3.4),
        (0, z + 3.4)]), mat)
    lathe(rounded([(0, z + 3.2), (.85, z + 3.2, .1), (.85, z + 4.2, .25), (0, z + 4.3)]), mat)
    sweep(flowing([(-.2, 0, z + 3.8), (1.6, 0, z + 3.85), (3.1, 0, z + 3.7), (3.6, 0, z + 3.1)]), .36, .42, mat, taper=lambda t: 1.1 - .3 * t)


def shampoo(color='#9a5a24', text='洗发露', height=15):
    lathe(rounded([(0, 0), (3.5, 0, .5), (3.5, height, 1.6), (1.4, height + 1.2, .4), (1.35, height + 2.2), (0, height + 2.2)], 8), amber(color))
    pump(height + 2.4)
    wrap(printed(label([('TESSAMO', .20, 46, {'family': 'Noto Sans CJK SC', 'style': 'Bold', 'gap': 10}), (text, .44, 96, {'gap': 14}),
        ('迷迭香 · 薄荷', .62, 38, {'gap': 4}), ('300 ml', .84, 30)], (520, 720), '#fbf7ee'), .7),
         3.5, height * .46, 5.6, 7.75)


@material
def amber(n, color='#9a5a24'):
    """Tinted glass or plastic full of something."""
    body = n('BsdfPrincipled', Base_Color=color, Roughness=.12, Subsurface=.0, Clearcoat=.6, Clearcoat_Roughness=.03, Specular=.6)
    edge = n('LayerWeight', Blend=.45, out=1)
    body.node.inputs['Base Color'].default_value = rgb(color)
    n.tree.links.new(n.mix(edge, n.mix(.35, color, '#1b0d04'), n.mix(.35, color, '#ffb45a')), body.node.inputs['Base Color'])
    return body


shot('shampoo-1', shampoo, up=8, tint=SKY, fill=.8)


def cream(color='#f4e6dc', lid='#e9b9a0', open=False):
    vessel(rounded([(0, 0), (3.9, 0, .8), (4.0, 4.2)], 8), plain(color, .2, coat=.5, soft=.2), wall=.45)
    cap = lambda: lathe(rounded([(0, .1), (3.9, .1), (3.9, 0), (4.12, 0), (4.12, 2.2, .3), (0, 2.25)]), metal('#d9a98c', .25, 'round'))
    if open:
        lathe([(0, 2.6), (3.5, 2.6), (3.45, 3.4), (2.6, 3.75), (1.6, 3.7), (.7, 4.2), (0, 4.7)], wax('#fffaf2'), warp=lambda a,
            z: 1 + .05 * math.sin(2 * a + z * 5))
        ground(put(cap, (6.4, -2.6, 0), (-68, 0, 30)))
    else:
        put(cap, (0, 0, 4.0))
    wrap(printed(label([('TESSAMO', .34, 60, {'family': 'Noto Sans CJK SC', 'style': 'Bold', 'gap': 14}), ('玫瑰润肤霜', .70, 50, {'gap': 8})], (640, 260),
        ink='#7a4a3a'), .5, clear=True), 4.0, 2.1, 5.6, 2.27)


shot('cream-1', lambda: cream(open=True), up=26, tint=BLUSH, fill=.74)


def perfume(color='#fbdccd'):
    clear = glass()
    loft(5.6, 3.4, .7, [(.35, 0), (0, .35), (0, 7.2), (.35, 7.6), (1.2, 7.62)], clear, 8)
    loft(4.8, 2.6, .5, [(.2, .7), (0, .95), (0, 6.1), (.02, 6.12)], liquid(color, 1.36, .5), 8)
    gold = metal('#dcb67c', .2)
    lathe([(0, 7.5), (.95, 7.5), (.95, 8.3), (0, 8.3)], gold)
    lathe(rounded([(0, 8.3), (1.5, 8.3, .15), (1.5, 11.2, .3), (0, 11.25)]), wood(**WALNUT, axis=2))
    sweep([(0, 0, .8), (0, 0, 7.5)], .10, mat=plain('#ffffff', .3), sides=8)
    picture(3.7, 2.4, lambda x, y: (x, -1.72, 3.6 + y),
        printed(label([('TESSAMO', .30, 58, {'family': 'Noto Sans CJK SC', 'style': 'Bold', 'gap': 12}), ('初见', .66, 78, {'gap': 24})], (560, 363),
        '#fdf8ef'), .7))


shot('perfume-1', perfume, up=10, side=-18, tint=BLUSH, fill=.72)


def lipstick(color='#c4303a', open=True):
    gold, black = metal('#dcb67c', .2), plain('#37211f', .25, coat=.4)
    lathe(rounded([(0, 0), (1.05, 0, .12), (1.05, 3.1, .08), (0, 3.1)]), black)
    lathe(rounded([(0, 3.1), (.88, 3.1), (.88, 4.9, .06), (.78, 4.9), (.76, 4.4), (0, 4.4)]), gold)
    if open:
        bullet = lathe(rounded([(0, 4.3), (.68, 4.3), (.68, 7.6, .5), (.3, 8.2, .2), (0, 8.3)], 8),
            skin(color, rough=.32, soft=.1, glow=color, coat=.1))
        for v in bullet.data.vertices:
            if v.co.z > 5.6:
                limit = 7.1 + v.co.x * 1.15
                v.co.z = min(v.co.z, limit)


def lipsticks():
    put(lipstick, (-1.8, 0), -20)
    put(lipstick, (1.7, 1.0), 20, color='#d9705f')
    cap = lambda: lathe(rounded([(0, 0), (1.06, 0, .12), (1.06, 4.6), (.95, 4.6), (.95, .3), (0, .3)]), plain('#37211f', .25, coat=.4))
    ground(put(lambda: put(cap, turn=(0, 90, 0)), (.6, -2.8), -24))


shot('lipstick-1', lipsticks, up=16, tint=BLUSH, fill=.76)


def toothbrush(color='#8fb0a6', bristles='#fbfaf5'):
    """Stands on its end; the bristles face -y."""
    sweep(flowing([(0, 0, 0), (0, 0, 5), (0, .1, 11), (0, 0, 15), (0, 0, 19)]), .52, .42, wood(**OAK, axis=2) if color is None else plain(color, .4),
        sides=20,
          taper=lambda t: (.9 if t < .02 else 1.15) if t < .45 else (.62 if t < .8 else .95))
    for i in range(7):
        for j in (-1, 0, 1):
            tuft = lathe([(0, 0), (.13, 0), (.15, 1.0), (0, 1.02)], plain(bristles, .7), 10)
            move(tuft, (j * .30, -.3, 16.4 + i * .37), (90, 0, 0))


def toothbrushes():
    put(lambda: vessel(rounded([(0, 0), (3.4, 0, .6), (3.7, 9.6)], 8), ceramic('#f1eadf', foot=.9), wall=.35))
    put(toothbrush, (-1.1, .4, .9), (4, -11, 10), color='#7fa096')
    put(toothbrush, (1.2, .2, .9), (3, 11, -12), color='#d99a80')
    put(toothbrush, (.1, 1.4, .9), (-7, 2, 0), color=None)


shot('toothbrush-1', toothbrushes, up=12, tint=SKY, fill=.78)


# --- Desk and on the way ---

def speaker(color='#93a39b'):
    loft(17, 7.4, 3.4, [(1.0, 0), (.3, .15), (0, .7), (0, 9.6), (.3, 10.2), (1.0, 10.4)], grille(color), 14)
    loft(17.1, 7.5, 3.45, [(.6, .0), (0, .3), (0, .9), (.2, 1.0)], plain('#3a3632', .5), 14)
    loft(15.2, 5.6, 2.7, [(0, 10.3), (0, 10.5), (.2, 10.6), (.3, 10.6)], plain('#3a3632', .45), 14)
    for i in (-1, 0, 1):
        lathe([(0, 10.6), (.75, 10.6), (.7, 10.75), (0, 10.72)], plain('#f3efe7', .5)).location.x = i * 3.2
    sweep(flowing([(8.2, 0, 7.6), (9.6, 0, 8.8), (9.9, 0, 6.4), (9.4, 0, 3.6), (8.2, 0, 4.0)]), .14, .85, plain('#a8703f', .6), up=(0, 1, 0))
    picture(4.2, 1.0, lambda x, y: (x, -3.74, 2.3 + y),
        printed(label([('TESSAMO', .5, 96, {'family': 'Noto Sans CJK SC', 'style': 'Bold', 'gap': 18})], (720, 171), ink='#fbf7ee'), .4, clear=True))


@material
def grille(n, color):
    """Knitted speaker cloth."""
    at = n.place((1, 1, 1))
    x, z = n('SeparateXYZ', at, out=0), n('SeparateXYZ', at, out=2)
    row = n.math('PINGPONG', n.math('MULTIPLY', z, 3.2), .5)
    dots = n.math('PINGPONG', n.math('ADD', n.math('MULTIPLY', x, 3.2), n.math('MULTIPLY', n.math('FLOOR', n.math('MULTIPLY', z, 3.2)), .5)), .5)
    knit = n.math('MULTIPLY', row, dots)
    return dict(Base_Color=n.mix(n.ramp(knit, (.0, .55), (.12, 0.)), color, '#20221f'), Roughness=.95, Sheen=.3, Normal=n.bump(knit, .8, .12))


shot('speaker-1', speaker, up=16, side=-22, tint=FOG, fill=.76)


def headphones(color='#e9dfd0', pad='#b98d6a'):
    shell, soft = plain(color, .4, coat=.05), plain(pad, .65)
    steel = metal('#d8d3ca', .25)
    band = [(9.3 * math.cos(a) * (1 - .05 * math.sin(a)), 0, 12.4 + 8.6 * math.sin(a)) for a in np.linspace(-.12, math.pi + .12, 60)]
    sweep(band, .45, 1.5, shell, up=(0, 1, 0), sides=24)
    inner = [(8.7 * math.cos(a) * (1 - .05 * math.sin(a)), 0, 12.2 + 8.0 * math.sin(a)) for a in np.linspace(.55, math.pi - .55, 40)]
    sweep(inner, .6, 1.55, soft, up=(0, 1, 0), sides=24)
    for s in (-1, 1):
        sweep([(s * 9.25, 0, 11.8), (s * 9.35, 0, 8.0)], .28, .8, steel, up=(0, 1, 0))
        cup_shape = lathe(rounded([(0, 0), (3.9, 0, .6), (4.2, 1.5, .6), (3.6, 2.3, .4), (1.9, 2.5), (1.8, 2.35), (0, 2.35)]), shell)
        cushion_shape = lathe(rounded([(2.0, -.1), (2.0, -1.9, .8), (4.1, -1.9, .9), (4.1, .1, .5), (2.0, .1)]), soft)
        badge = lathe([(0, 2.3), (1.75, 2.36), (1.7, 2.46), (0, 2.46)], steel)
        for part in (cup_shape, cushion_shape, badge):
            move(part, (0, 0, 0), (0, 90 * s, 0), (1, 1, 1))
            move(part, (s * 8.3, 0, 5.2), (0, s * 6, 0), (1, .96, 1.15))


shot('headphones-1', headphones, up=12, side=-34, tint=SAND, fill=.76)


def earbuds(color='#f6f3ee'):
    shell = plain(color, .18, coat=.5)
    loft(6.2, 2.6, 1.28, rounded([(1.2, 0), (0, 0, 1.15), (0, 3.25, .08), (.3, 3.25)], 12), shell, 12)
    lid = loft(6.2, 2.6, 1.28, rounded([(.3, 0), (0, 0, .08), (0, 1.65, 1.1), (1.2, 1.65)], 12), shell, 12)
    move(lid, (0, -1.3, 0))
    move(lid, (0, 1.34, 3.3), (-78, 0, 0))
    loft(5.5, 2.0, .98, [(0, 3.2), (0, 3.28), (.1, 3.28)], plain('#dedad3', .4), 12)
    for s in (-1, 1):
        ball(.78, shell, (s * 1.35, 0, 3.75), (1, .9, .95))
        ball(.5, plain('#cfcac2', .7), (s * .75, -.35, 4.1), (1, 1, .8))
        sweep([(s * 1.75, .15, 3.6), (s * 2.0, .1, 3.0)], .32, mat=shell)
    ball(.09, glow('#7fd08a', 3), (0, -1.3, 2.5), detail=2)


shot('earbuds-1', earbuds, up=24, side=-24, tint=BLUSH, fill=.66)


def powerbank(color='#dfe5df'):
    loft(7.0, 14.4, 1.3, [(.5, 0), (.12, .15), (0, .5), (0, 1.1), (.12, 1.45), (.5, 1.6), (.6, 1.6)], plain(color, .45), 10)
    for i in range(4):
        lathe([(0, 1.6), (.13, 1.6), (.13, 1.63), (0, 1.63)], glow('#ffffff', 1.6), 16).location = (-1.0 + i * .55, -5.4, 0)
    picture(4.4, 1.6, lambda x, y: (x, 1 + y, 1.615), printed(label(brand(90), (720, 262)), .5, clear=True))
    move(box(1.0, .2, .36, plain('#3a3632', .5), .1), (0, -7.2, .62))


def powerbanks():
    put(powerbank, (0, 0), 24)
    path = flowing([(3.1, -6.7, .8), (5.2, -10.0, .5), (9.2, -9.2, .28), (9.6, -3.0, .28), (7.0, .6, .28), (9.2, 4.4, .28), (10.6, 6.6, .28)])
    sweep(path, .24, mat=rope('#e9dfd0', 90.))
    tip = box(.95, 1.9, .55, plain('#f3efe7', .4), .2)
    move(tip, (10.9, 7.4, 0), -20)
    move(box(.75, .8, .26, metal(), .08), (11.3, 8.6, .14), -20)


shot('powerbank-1', powerbanks, up=46, tint=SAGE, fill=.76)


def fan(color='#f0e9dd'):
    paint, wood_mat = plain(color, .4, coat=.05), wood(**OAK, axis=2)
    lathe(rounded([(0, 0), (7, 0, .3), (7, 1.1, .6), (0, 1.6)]), paint)
    sweep([(0, 1.2, 1.2), (0, 1.4, 12.5)], .8, mat=wood_mat, taper=lambda t: 1.1 - .2 * t)
    head = []
    head.append(lathe(rounded([(0, -4.6), (1.9, -4.6, .8), (2.4, -1.2, .3), (0, -1.0)]), paint))
    wire = plain(color, .35)
    for i in range(44):
        a = i / 44 * math.tau
        rib = sweep([(r * math.cos(a + r * .022), r * math.sin(a + r * .022), z) for r,
            z in flowing([(2.2, 2.5), (5, 2.6), (8.2, 2.1), (9.6, .6), (9.8, -.2), (8.8, -1.2), (5, -1.5), (2.2, -1.5)], 4)], .09, mat=wire, sides=6)
        head.append(rib)
    for r, z, t in ((9.82, -.1, .26), (6.2, 2.5, .08), (8.6, 1.85, .08)):
        head.append(sweep([(r * math.cos(a), r * math.sin(a), z) for a in np.linspace(0, math.tau, 80, endpoint=False)], t, mat=wire, cyclic=True,
            sides=8))
    head.append(lathe(rounded([(0, 2.35), (2.4, 2.35), (2.4, 2.75, .2), (0, 2.9)]), metal('#cfa669', .25)))
    head.append(lathe(rounded([(0, -.9), (1.7, -.9), (1.7, 1.0, .5), (0, 1.2)]), plain('#9fb3a6', .3)))
    for i in range(5):
        blade = sheet(6.6, 5.2, lambda x, y: (x + 4.7, y * (.62 + .38 * (x + 3.3) / 6.6) * (1 - max(0, x / 3.3) ** 4 * .35), .30 * y * .9 + .04 * x),
            plain('#9fb3a6', .3, coat=.2), 20, .14)
        head.append(move(blade, turn=i * 72 + 12))
    for part in head:
        move(part, (0, 0, 0), (90, 0, 0))
        move(part, (0, -1.5, 17.2), (-8, 0, 0))


shot('fan-1', fan, up=8, side=-24, tint=SKY, fill=.76)


def notebook(color='#b5655a', w=13, d=19):
    loft(w - .5, d - .6, .5, [(0, .16), (0, 1.25), (.01, 1.25)], pages(), 5)
    for z in (0, 1.25):
        move(slab(outline(w, d, .7), .2, plain(color, .7), .07, 3), (0, 0, z))
    sweep([(-w / 2 + .22, -d / 2 + .25, .72), (-w / 2 + .22, d / 2 - .25, .72)], .30, .74, plain(color, .7), up=(0, 0, 1))
    sweep([(w / 2 - 1.3, -d / 2 - .04, .0), (w / 2 - 1.3, -d / 2 - .04, 1.48), (w / 2 - 1.3, d / 2 + .04, 1.48), (w / 2 - 1.3, d / 2 + .04, 0)], .3,
        .04, plain('#3b332b', .8))
    sweep(flowing([(-2, -d / 2 + .4, .6), (-2.1, -d / 2 - 1.2, .25), (-1.7, -d / 2 - 2.6, .08)]), .26, .03, plain('#e9c98a', .7))
    picture(5.2, 1.9, lambda x, y: (x - .3, 2.2 + y, 1.465), printed(label(brand(90, '#f4e3c4'), (720, 263), ink='#f4e3c4'), .5, clear=True))


shot('notebook-1', lambda: (put(notebook, (0, 0), 16), put(lambda: lying_pencil(0, '#e2a93b'), (14, 6), 8)), up=48, tint=SAND, fill=.78)


@material
def pages(n):
    lines = n.noise(1, n.place((.4, .4, 26)), detail=2)
    return dict(Base_Color=n.mix(n.ramp(lines, (.4, .35), (.6, 0.)), '#f7f0e0', '#b9a98e'), Roughness=.9)


def pencil(color='#e2a93b', length=17.5):
    """Points up."""
    sweep([(0, 0, 0), (0, 0, length - 2.2)], .38, mat=plain(color, .3, coat=.3), sides=6)
    for poly in bpy.context.collection.objects[-1].data.polygons:
        poly.use_smooth = False
    lathe([(0, length - 2.2), (.355, length - 2.2), (.12, length - .6), (0, length - .6)], wood('#e8c99a', '#c79b66', axis=2), 24)
    lathe([(0, length - .62), (.122, length - .62), (.02, length), (0, length)], plain('#3a3632' if color in ('#e2a93b', '#3f4a46') else color, .6),
        16)


def pencils():
    put(lambda: vessel(rounded([(0, 0), (3.7, 0, .5), (3.8, 9.6)], 8), ceramic('#e9ddcb', foot=1.2), wall=.35))
    colors = ('#e2a93b', '#c9574c', '#7f9f95', '#e9b9a0', '#4f6f86', '#3f4a46', '#d8cdb8')
    for i, color in enumerate(colors):
        a = i * math.tau / 7 + .3
        put(pencil, (1.5 * math.cos(a), 1.5 * math.sin(a), .6), (-math.sin(a) * 9, math.cos(a) * 9, i * 33), color=color,
            length=17.6 - (i * 5 % 4) * .9)


shot('pencils-1', pencils, up=14, tint=CREAM, fill=.76)


def umbrella(color='#d98f72'):
    """Open, its tip up, the grip at z = 0."""
    top, radius, ribs = 78, 52, 8
    def canopy(a, t):
        slack = abs(math.sin(a * ribs / 2)) ** .9
        r = radius * math.sin(t * 1.18) / math.sin(1.18) * (1 - .085 * slack * t ** 1.5)
        return (r * math.cos(a), r * math.sin(a), top - 27 * (1 - math.cos(t * 1.25)) / (1 - math.cos(1.25)) - 2.2 * slack * math.sin(t * 2.6))
    n, m = 192, 40
    verts = [canopy(i / n * math.tau, j / m) for j in range(m + 1) for i in range(n)]
    faces = [(j * n + i, (j + 1) * n + i, (j + 1) * n + (i + 1) % n, j * n + (i + 1) % n) for j in range(m) for i in range(n)]
    obj = mesh(verts, faces, canopy_cloth(color), angle=80)
    modify(obj, 'SOLIDIFY', thickness=.15)
    steel = metal(rough=.25)
    sweep([(0, 0, 6), (0, 0, top + 4)], .55, mat=steel)
    lathe([(0, top - .4), (1.6, top - .2), (.7, top + 1.0), (.5, top + 5), (0, top + 5.3)], wood(**WALNUT, axis=2), 40)
    for i in range(ribs):
        a = i / ribs * math.tau
        sweep([Vector(canopy(a, t)) - Vector((0, 0, .5)) for t in np.linspace(.03, 1, 20)], .2, mat=steel, sides=8)
        x, y, z = canopy(a, .5)
        sweep([(0, 0, top - 24), (x, y, z - .5)], .2, mat=steel, sides=8)
        ball(.45, steel, canopy(a, 1.0), detail=3)
    sweep(flowing([(0, 0, 16), (0, 0, 10), (0, 0, 4), (1.2, 0, .8), (4.2, 0, -.8), (7.2, 0, .6), (8.2, 0, 4)]), 1.15, mat=wood(**WALNUT, axis=2),
        sides=24)


@material
def canopy_cloth(n, color):
    cloth_body = n('BsdfPrincipled', Base_Color=color, Roughness=.55, Sheen=.3, Normal=n.bump(n.noise(3), .1, .1))
    return n('MixShader', .25, cloth_body, n('BsdfTranslucent', Color=color))


shot('umbrella-1', lambda: ground(put(lambda: put(umbrella, turn=(0, 62, 0)), turn=-152)), up=10, tint=SKY, fill=.8)


def bag(color='#fbf3e4', ink=RED, w=35, h=36, d=9):
    """A canvas tote."""
    mat = fabric(color, pitch=.26, depth=.6, dark=.12)
    soft = lambda x, z, s: 1.5 * field.noise((x / 11, z / 13, s * 3)) + .7 * field.noise((x / 5, z / 7, s * 3 + 5))
    def side(s):
        def shape(x, y):
            z = y + h / 2
            t = z / h
            depth = d / 2 * (1 - .62 * t ** 1.5) * max(1 - abs(x / w * 2) ** 5, 0) ** .4
            return (x * (1 + .02 * math.sin(3 * t)), s * (depth + soft(x, z, s) * min(t * 2, 1) * (1 - abs(x / w * 2) ** 4) * .8), z)
        return shape
    for s in (-1, 1):
        sheet(w, h, side(s), mat, 110, .18)
        front = side(s)
        hem = [front(x, h / 2 - 1.4) for x in np.linspace(-w / 2, w / 2, 60)]
        sweep([(x, y + s * .12, z) for x, y, z in hem], .05, mat=plain('#c9b48f', .9), sides=6)
        ends = [front(x, h / 2 - 5.5) for x in (-7.5, 7.5)]
        tops = [front(x, h / 2) for x in (-7.5, 7.5)]
        strap = [ends[0], tops[0], (-7.0, s * 2.2, h + 9), (-4.0, s * 1.6, h + 17), (0, s * 1.4, h + 19.5), (4.0, s * 1.6, h + 17),
            (7.0, s * 2.2, h + 9), tops[1], ends[1]]
        sweep([(x, y + s * .35, z) for x, y, z in flowing(strap)], 1.3, .16, fabric(color, pitch=.3, dark=.12), up=(0, 1, 0))
    front = side(-1)
    picture(21, 13.1, lambda x, y: (lambda p: (p[0], p[1] - .28, p[2]))(front(x, y - 2.5)),
        printed(label(brand(104, ink, '生活馆 · 好好生活'), (960, 600), ink=ink), .9, clear=True), 60)


shot('bag-1', lambda: put(bag, turn=-14), up=8, tint=BLUSH, fill=.8)


def bottle(color='#a9c4c9', lid='#f3efe7'):
    """A sports bottle."""
    lathe(rounded([(0, 0), (3.4, 0, .5), (3.6, 1.2, .4), (3.6, 7.6, .8), (3.2, 9.2, .8), (3.2, 10.8, .8), (3.6, 12.4, .8), (3.6, 17.6, 1.4),
        (2.7, 19.0, .3), (0, 19)], 8), frosted(color))
    cap = plain(lid, .4)
    lathe(rounded([(0, 18.8), (3.0, 18.8, .1), (3.0, 21.2, .4), (1.5, 21.9, .3), (1.4, 22.4), (0, 22.4)]), cap)
    for i in range(40):
        a = i / 40 * math.tau
        sweep([(3.0 * math.cos(a), 3.0 * math.sin(a), 19.1), (3.0 * math.cos(a), 3.0 * math.sin(a), 20.8)], .1, mat=cap, sides=6)
    lathe(rounded([(0, 22.3), (1.0, 22.3), (.95, 24.0, .3), (0, 24.1)]), plain(RED, .4))
    sweep(flowing([(2.9, 0, 20.2), (4.4, 0, 21.6), (4.9, 0, 19.6), (4.2, 0, 17.6), (3.1, 0, 18.9)]), .14, .6, plain(RED, .5), up=(0, 1, 0))
    wrap(printed(label(brand(76, '#ffffff'), (500, 300), ink='#ffffff'), .5, clear=True), 3.6, 14.9, 4.6, 2.76)


@material
def frosted(n, color):
    z = n('SeparateXYZ', n.place(), out=2)
    full = n.math('LESS_THAN', z, 15.8)
    tint = n.mix(n.math('MULTIPLY', full, .55), n.mix(.35, color, '#ffffff'), color)
    return dict(Base_Color=tint, Roughness=.28, Subsurface=.3, Subsurface_Color=tint, Subsurface_Radius=(1., 1., 1.), Clearcoat=.3, Specular=.5)


shot('bottle-1', bottle, up=8, tint=FOG, fill=.82)


# --- Second and third pictures: other angles, colours and company ---

def line(build, *options, gap=10, depth=0, turn=0):
    """The same product in several versions, side by side."""
    for i, option in enumerate(options):
        put(build, ((i - (len(options) - 1) / 2) * gap, (i % 2) * depth), turn, **option)


def close(name, make, **look):
    """A close-up with a soft background."""
    shot(name, make, **({'fill': 1.35, 'blur': 4.} | look))


shot('cup-2', lambda: line(cup, dict(glaze='#c9d3c8'), dict(glaze='#f0e8da', milk=1), dict(glaze='#e3b9a2'), gap=11.5, depth=5, turn=-30), up=24,
    tint=SAGE, fill=.84)
shot('cup-3', lambda: (put(cup, turn=-40, milk=1), put(beans, (9, -6), n=18, spread=4)), up=58, tint=SAND, fill=.84)
shot('bowl-2', lambda: (put(rice), put(chopsticks, (-1, -10.5), -6)), up=30, tint=CREAM, fill=.84)
shot('bowl-3', lambda: [put(bowl, at, 30 * i, glaze=g) for i,
    (at, g) in enumerate((((-7, 6), '#d9dfd2'), ((7, 7), '#e9cfc0'), ((-6, -8), '#f3ecdf'), ((8, -7), '#b9c7c4')))], up=68, tint=SAND, fill=.86)
shot('plate-2', lambda: (put(plate, glaze='#b8c4bb'), put(half_citrus, (-3.6, 1.5, 4.2), 0),
    put(half_citrus, (3.9, 2.6, 4.2), 50, flesh='#e8604a', rind='#ea8a3a'),
    put(half_citrus, (.6, -4.4, 3.6), 20, flesh='#f5e07a', rind='#f4cb2a', radius=2.85, parts=9)), up=52, tint=CREAM, fill=.84)
shot('plate-3', lambda: [put(plate, (0, 0, i * .62), glaze=g) for i, g in enumerate(('#f1eadd', '#e3b9a2', '#b8c4bb', '#f1eadd', '#9fb0ac'))], up=9,
    tint=BLUSH, fill=.88)
shot('teapot-2', lambda: (put(teapot, (0, 4), 14), put(cup, (-10, -8), handle=False, drink='tea', glaze='#f0e8da'),
    put(cup, (3, -10), handle=False, drink='tea', glaze='#c9d3c8')), up=22, tint=CREAM, fill=.82)
shot('teapot-3', lambda: put(teapot, turn=160, glaze='#6f8791'), up=24, tint=SKY)
shot('glass-2', lambda: put(glass_cup, drink='tea'), up=12, tint=SAGE)
shot('glass-3', lambda: (put(glass_cup, (-5, 2)), put(glass_cup, (5.4, -2), drink='tea')), up=26, tint=CREAM, fill=.82)
shot('thermos-2', lambda: line(thermos, dict(color='#d9a58c'), {}, dict(color='#e9dfce'), gap=9.6, depth=4), up=10, tint=CREAM, fill=.8)
close('thermos-3', lambda: put(thermos, turn=-20, color='#d9a58c'), up=18, tint=BLUSH, shift=(0, -.42), fill=1.9)
shot('kettle-2', lambda: put(kettle, turn=200, color='#51685e'), up=16, tint=SAGE)
shot('kettle-3', lambda: (put(kettle, (-4, 4), 0), put(cup, (16, -6), -30, glaze='#c9d3c8'), put(coffee_bag, (17, 11), -6)), up=14, tint=SAND,
    fill=.84)
shot('board-2', lambda: (ground(put(lambda: put(lambda: put(board, turn=(0, -90, 90)), turn=(-10, 0, 0)), (-9, 4))),
    ground(put(lambda: put(lambda: put(board, turn=(0, -90, 90), tones=WALNUT, w=29, d=18), turn=(-12, 0, 0)), (11, -4)))), up=8, tint=SAND, fill=.84)
shot('board-3', lambda: (put(board, turn=20), put(half_citrus, (-8, 2, 4.5), flesh='#f5e07a', rind='#f4cb2a', radius=2.85, parts=9),
    put(lambda: ground(put(avocado, turn=(-90, 0, 0), half=True)), (4, -3, 1.9), 40)), up=50, tint=SAGE, fill=1.0)
shot('pan-2', lambda: put(pan, turn=-130), up=62, tint=CREAM, fill=.84)
close('pan-3', lambda: put(pan, turn=30, food=True), up=36, tint=SAND, fill=1.5, shift=(.25, .05))
shot('vase-2', lambda: (put(vase, (-9, 3), glaze='#e3b9a2', twigs=0), put(vase, (9, 0), glaze='#efe6d8', twigs=0, ),
    put(vase, (0, -9), 0, .7, glaze='#9fb0ac', twigs=0)), up=12, tint=SAND, fill=.82)
close('vase-3', lambda: put(vase, turn=80, glaze='#9fb0ac'), up=10, tint=CREAM, shift=(0, -.15), fill=1.5)
shot('lamp-2', lambda: put(lamp_table, glaze='#c98f6f'), up=14, side=30, tint=BLUSH, fill=.8)
shot('lamp-3', lambda: (put(lamp_table, (6, 4)), put(notebook, (-13, -6), 20, color='#c9705a'), put(cup, (-11.6, -6.5, 1.5), -150)), up=12,
    tint=CREAM, fill=.84)
shot('pendant-2', lambda: (put(pendant, (-14, 6, 10), 0, .8, color='#efe8da'), put(pendant, (15, -4, -6), 0, .8, color='#7f9a8c')), up=-8, tint=SAGE,
    fill=.86, floor=-160, crop=(0, 0, 26), shift=(0, -.02))
close('pendant-3', lambda: put(pendant, color='#efe8da'), up=-24, side=20, tint=SAND, floor=-200, crop=(0, 0, 24), fill=1.1, blur=None)
shot('stool-2', lambda: put(stool, turn=40), up=44, tint=SAGE, fill=.84)
shot('stool-3', lambda: (put(stool, turn=18, tones=WALNUT), put(planter, (0, 0, 45.4), size=1.2)), up=10, tint=SAND, fill=.88)
shot('clock-2', lambda: put(clock, color='#8fa396'), up=16, side=34, tint=SAGE)
shot('clock-3', lambda: line(clock, dict(color='#efe6d8'), dict(color='#e7b8a0'), gap=13.5, depth=-5, turn=-10), up=12, tint=CREAM, fill=.82)
shot('candle-2', lambda: (put(candle, (-5.4, 2)), put(candle, (5.0, -2.4), 0, lit=False, tint='#e7c9b8', text='玫瑰 · 檀木')), up=18, tint=BLUSH, fill=.8)
close('candle-3', lambda: put(candle, turn=14), up=40, tint=SAND, fill=1.15)
close('diffuser-2', lambda: put(diffuser, turn=-12), up=14, tint=CREAM, fill=2.1, shift=(0, .56))
shot('diffuser-3', lambda: (put(diffuser, (-3, 2)), put(candle, (8, -3), 0, lit=False), put(soap, (-4, -9), 24, color='#b9c9b2', band=False)), up=16,
    tint=SAND, fill=.86)
shot('planter-2', lambda: (put(planter, (-8, 3)), put(planter, (5, 4), 60, glaze='#9fb0ac'), put(planter, (-.6, -7), 100, .72, glaze='#c98f6f')),
    up=24, tint=CREAM, fill=.82)
close('planter-3', lambda: put(planter, turn=40, glaze='#9fb0ac'), up=58, tint=SAND, fill=1.05)
shot('basket-2', lambda: (put(basket, (-10, 6), 30), put(basket, (17, -8), 60, .62, band='#7f9a8c')), up=20, tint=SAGE, fill=.84)
shot('basket-3', lambda: (put(basket, turn=30), put(lambda: ground(put(cushion, turn=(76, 0, 0), w=25, puff=6, color='#a9b5a2')), (1, 2, 9), -10)),
    up=16, tint=SAND, fill=.82)
shot('cushion-2', lambda: [put(cushion, (0, 0, i * 14.6), 8 * (-1) ** i, color=c, puff=8.6, seed=i) for i,
    c in enumerate(('#9fb0a0', '#efe4d2', '#c98f6f'))], up=10, side=-24, tint=CREAM, fill=.8)
close('cushion-3', lambda: put(standing_cushion, turn=-24, color='#9fb0a0'), up=16, tint=SAND, fill=1.2, shift=(.16, -.12))


def rolled(color='#cfd8cf', r=5.2, d=22, seed=0):
    """A rolled towel lying along y."""
    spiral = [((r - a * .23) * math.sin(a) * 1.0, r - (r - a * .23) * math.cos(a)) for a in np.linspace(0, math.tau * 3.1, 150)]
    cloth(spiral, d, pile(color, size=.28), 1.15, .22, seed)


shot('towel-2', lambda: [put(rolled, (x, 0, z), color=c, seed=i) for i,
    (x, z, c) in enumerate(((-10.8, 0, '#cfd8cf'), (0, 0, '#f1eadf'), (10.8, 0, '#e3c4b3'), (-5.4, 9.2, '#b9a58f'), (5.4, 9.2, '#9db5af')))], up=14,
    side=-18, tint=CREAM, fill=.8)
close('towel-3', lambda: put(lambda: towels(('#9db5af', '#f3eee4')), turn=40), up=24, tint=SKY, fill=1.3)
shot('blanket-2', lambda: put(blanket, turn=-40, color='#9fb0a0'), up=30, tint=SAGE, fill=.82)
shot('rug-2', lambda: put(rug, turn=20, rolled=False), up=50, tint=SAND, fill=.88)
shot('orange-2', lambda: [put(citrus_fruit, at, 70 * i, seed=i, leaf=i == 4) for i,
    at in enumerate(((-4, -2, 0), (3.8, -2.4, 0), (0, 4.2, 0), (7.4, 4, 0), (.6, .2, 5.8)))], up=18, tint=CREAM, fill=.78)
shot('orange-3', lambda: (put(half_citrus, (-4, 1, 3.4)), put(half_citrus, (4, 2.4, 3.4), 50), put(citrus_fruit, (.4, -6), 100)), up=60, tint=SKY,
    fill=.82)
shot('apple-2', lambda: (put(apple, (-3.8, 1), 40, color='#8fb04a', second='#a9c05a', streak='#c9d27a'), put(apple, (4.2, -1), 10)), up=18,
    tint=CREAM, fill=.76)
shot('apple-3', lambda: (put(bowl, size=1.6),
    [put(apple, at, 80 * i, seed=i, leaf=i == 2) for i, at in enumerate(((-3.8, 1, 5.4), (3.8, 2, 5.4), (0, -4, 5.6)))]), up=26, tint=SAND, fill=.8)
shot('lemon-2', lambda: [put(half_citrus, at, 50 * i, flesh='#f5e07a', rind='#f4cb2a', radius=2.85, parts=9) for i,
    at in enumerate(((-3.4, 1, 2.7), (3.4, 2, 2.7), (0, -4.6, 2.7)))], up=62, tint=SAGE, fill=.78)
shot('avocado-2', lambda: (ground(put(lambda: put(avocado, turn=(-90, 0, 0), half=True), (-4.6, 0), 20)),
    ground(put(lambda: put(avocado, turn=(-90, 0, 0), half=True), (4.6, 1), -14))), up=66, tint=BLUSH, fill=.78)
shot('egg-2', lambda: put(egg_tray, turn=-20, columns=3, rows=2), up=44, tint=CREAM, fill=.8)
close('honey-2', lambda: put(honey, turn=6), up=16, tint=CREAM, fill=1.2)
shot('tea-2', lambda: (put(tea, (-5, 2)), put(tea, (5, 3), color='#8a3a2e', text='正山小种'), put(tea_leaves, (0, -6.4))), up=18, tint=SAND, fill=.8)
shot('coffee-2', lambda: (put(coffee_bag, (-8, 3), 10, color='#4b3a30'), put(coffee_bag, (7.4, 4), -6), put(cup, (3, -9), -30)), up=14, tint=SAND,
    fill=.82)
shot('chocolate-2', lambda: [put(chocolate_bar, (0, 0, i * 1.0), 14 * i, columns=3, rows=2, color=c) for i,
    c in enumerate(('#4a2716', '#7a4526', '#e9d3ae', '#4a2716'))], up=28, tint=CREAM, fill=.74)
shot('nuts-2', lambda: line(nuts_jar, dict(kind=0), dict(kind=1), dict(kind=2), gap=10, depth=3), up=14, tint=SAGE, fill=.82)
shot('soap-2', lambda: (put(soap, (-5, 2), 16), put(soap, (5, -1), -12, color='#b9c9b2', text='艾草')), up=40, tint=SAND, fill=.8)
shot('shampoo-2', lambda: (put(shampoo, (-5, 2), -6), put(shampoo, (5, -1), 6, color='#3f5f56', text='沐浴露')), up=10, tint=SAND, fill=.82)
shot('cream-2', lambda: cream(), up=18, side=10, tint=CREAM, fill=.68)
shot('perfume-2', lambda: (put(perfume, (-3.6, 1), -10), put(perfume, (4.2, -1), 10, color='#e3efe0')), up=14, tint=SAGE, fill=.78)
shot('lipstick-2', lambda: line(lipstick, dict(color='#b5303a'), dict(color='#d9705f'), dict(color='#c78a76'), dict(color='#8f2a3a'), gap=3.4,
    depth=1.2), up=12, tint=CREAM, fill=.76)
close('toothbrush-2', lambda: toothbrushes(), up=16, tint=SAGE, fill=1.6, shift=(0, -.36))
shot('speaker-2', lambda: line(speaker, dict(color='#c98f6f'), gap=1), up=24, side=26, tint=BLUSH, fill=.76)
shot('headphones-2', lambda: put(headphones, color='#51685e', pad='#3f4a46'), up=10, side=40, tint=SAGE, fill=.76)
shot('earbuds-2', lambda: put(earbuds, color='#51685e'), up=30, side=20, tint=SAGE, fill=.66)
shot('powerbank-2', lambda: [put(powerbank, (i * 9 - 9, i * 1.5), 12, color=c) for i, c in enumerate(('#e3b9a2', '#dfe5df', '#6f8791'))], up=54,
    tint=CREAM, fill=.82)
shot('fan-2', lambda: put(fan, color='#d9e0d6'), up=12, side=32, tint=CREAM, fill=.76)
shot('notebook-2', lambda: [put(notebook, (i * .5, 0, i * 1.5), 9 * (-1) ** i, color=c) for i, c in enumerate(('#51685e', '#d9b98a', '#b5655a'))],
    up=34, tint=SAND, fill=.78)
shot('pencils-2', lambda: [lying_pencil(i, c) for i, c in enumerate(('#e2a93b', '#c9574c', '#7f9f95', '#e9b9a0', '#4f6f86', '#d8cdb8'))], up=70,
    tint=SAGE, fill=.8)
shot('umbrella-2', lambda: ground(put(lambda: put(umbrella, turn=(0, 62, 0), color='#6f8791'), turn=30)), up=10, tint=CREAM, fill=.8)
shot('bag-2', lambda: put(bag, turn=24, color='#a9b5a2', ink='#fbf7ef'), up=10, tint=SAND, fill=.8)
shot('bottle-2', lambda: line(bottle, dict(color='#e3b9a2'), {}, dict(color='#b9cfae'), gap=9.6, depth=4), up=10, tint=CREAM, fill=.82)
shot('tray-2', lambda: put(tray, turn=30, tones=WALNUT), up=40, tint=SAND, fill=.84)


def lying_pencil(i, color):
    ground(put(lambda: put(pencil, turn=(-90, 0, 0), color=color), (i * 1.5 - 3.75, (i % 3) * .7 - 8), 0))
