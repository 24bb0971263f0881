"""Arrangements of the goods: banners with room for a text on the left, shops, and pictures for stories."""
from goods import *

SCENES = {}


def scene(name, size=(1500, 750), limit=110, folder='scenes', **look):
    def keep(make):
        SCENES[name] = (make, size, limit, f'{folder}/{name}', look)
        return make
    return keep


def shop(name):
    return scene(name, size=(1500, 1000), exposure=1.14)


def leaning(build, at, lean=9, turn=0, **options):
    """Stands a flat thing on its end against the wall."""
    return ground(put(lambda: put(lambda: put(build, turn=(0, -90, 90), **options), turn=(-lean, 0, 0)), at, turn))


def lying(build, at, turn=0, tilt=90, **options):
    return ground(put(lambda: put(build, turn=(0, tilt, 0), **options), at, turn))


def daylight(size, sunny=2.6, fill=.42, leaves=True, **options):
    """Morning sun from the left with the shadows of some leaves, and the room's own light."""
    k = size / 60
    spots = ((size * .98, size * .62, k, 122), (size * .30, size * 1.02, k * .9, 190)) if leaves else ()
    sun(sunny, leaves=spots, **options)
    lamp((-size * 1.4, -size * .9, size * 1.2), (0, 0, 0), size * 1.2, .16, '#fff3e4')
    world(fill, .7, '#f4f3ff')


def linen(at, w, d, color='#e6dccb', turn=0):
    """A cloth lying on the table in soft folds."""
    wave = lambda x, y: (x + .5 * field.noise((x / 9, y / 9, 4)), y + .5 * field.noise((x / 9, y / 9, 9)),
                         .3 + .9 * max(0, field.noise((x / 8 + y / 20, y / 26, 2))) * min(1, 1.4 - abs(x / w * 2)))
    obj = sheet(w, d, wave, fabric(color, pitch=.35, depth=.7), 120, .16)
    return move(obj, at, turn)


@scene('kitchen', exposure=1.)
def kitchen():
    room('#efe6d8', wood(**OAK, axis=0, scale=.35), 26)
    leaning(board, (13, 22), turn=0)
    leaning(board, (31, 24), turn=0, w=30, d=25, tones=WALNUT)
    put(kettle, (2, 4), -14)
    put(bowl, (23, 5), 0, glaze='#d9dfd2', size=1.2)
    put(bowl, (23, 5, 2.5), 50, glaze='#f3ecdf', size=1.2)
    put(bowl, (23, 5, 5.0), 90, glaze='#e9cfc0', size=1.2)
    put(citrus_fruit, (36, -3), 30, seed=1)
    put(citrus_fruit, (42, 2.5), 160, seed=2, leaf=False)
    put(cut, (35.5, -11), 22)
    put(cup, (17, -9), -30, glaze='#b9c7c4')
    daylight(60)
    aim((3, 0, 17), 116, 9)


@scene('tea-time', exposure=1.)
def tea_time():
    room('#cdd6c6', wood(**WALNUT, axis=0, scale=.35), 30)
    linen((20, -2), 46, 30, '#efe6d6', -6)
    put(teapot, (17, 4, .8), 10, glaze='#f0e8da')
    put(cup, (5, -6, .8), 200, glaze='#f0e8da', handle=False, drink='tea')
    put(cup, (33, -6, .8), 20, glaze='#c9d3c8', handle=False, drink='tea')
    put(tea, (36, 9), -8)
    put(tea_leaves, (20, -11, .8), 0, n=40)
    put(vase, (47, 15), 30)
    daylight(56)
    aim((4, 0, 17), 106, 11)


@scene('fruit', exposure=1.)
def fruit():
    room('#f3d9b8', '#f3d9b8', 34)
    put(plate, (18, 2), glaze='#f4eee2', radius=14)
    put(citrus_fruit, (12, 2, 1), 20, seed=1)
    put(citrus_fruit, (19, 6, 1), 120, seed=2, leaf=False)
    put(citrus_fruit, (20.5, -2.2, 1), 220, seed=6, leaf=False)
    put(citrus_fruit, (16.4, 2.6, 6.6), 60, seed=7)
    put(cut, (4, -10), -16)
    put(apple, (36, 5), 10)
    put(apple, (34.5, -5), 160, seed=3, leaf=False)
    lying(lambda: citrus_fruit('#f6cf2e', '#f8dc50', long=1.22, radius=2.9, leaf=False), (27, -11), 25, 82)
    put(cut, (18, -13.5), 18, flesh='#f5e07a', rind='#f4cb2a', radius=2.85, parts=9)
    put(cherries, (43, -8), 20)
    put(lambda: ground(put(lambda: put(avocado, turn=(-60, 0, 0), half=True))), (47, 6), 12)
    daylight(54)
    aim((6, 0, 10), 104, 20)


@scene('living', exposure=1.)
def living():
    room('#e6d6c4', wood('#d9bd96', '#b28c60', axis=0, scale=.12), 60)
    put(stool, (42, 26), 20)
    put(lamp_table, (42, 26, 45.4), size=1.1, on=.5, cord=False)
    put(basket, (-2, 22), 25, size=1.25)
    put(cushion, (-2, 22, 30), (76, 0, -8), w=27, puff=6, color='#a9b5a2')
    ground(put(lambda: put(cushion, turn=(74, 0, 0), color='#c98f6f'), (82, 34), -12))
    ground(put(lambda: put(cushion, turn=(66, 0, 0), color='#efe4d2', w=38), (76, 16), 10))
    put(blanket, (18, -8), 24)
    daylight(130, far=240, wall=60)
    aim((6, 20, 40), 232, 7, lens=55)


@scene('bath', exposure=1.)
def bath():
    room('#cfdcdc', '#e9ecea', 26)
    put(lambda: towels(('#8fa9a6', '#f3eee4', '#d9c2ae')), (20, 8), -10)
    put(shampoo, (2, 5), -10)
    put(shampoo, (42, 8), 10, color='#3f5f56', text='沐浴露')
    put(soap, (20, 8, 17.1), 20, color='#efe3cb')
    put(soap, (10, -10), 24, color='#b9c9b2', band=False)
    put(soap, (10.4, -9.8, 2.65), 5, color='#e8c9b8', band=False)
    put(toothbrushes, (53, 2), 10)
    put(cream, (32, -10), 0)
    daylight(56)
    aim((8, 0, 14.5), 112, 9)


@scene('desk', exposure=1.)
def desk():
    room('#dfe3e0', wood(**OAK, axis=0, scale=.35), 32)
    put(notebook, (12, -8), 18, color='#5f7a73')
    put(notebook, (12.4, -7.6, 1.5), 6, color='#c9705a')
    put(pencils, (30, 12), 10)
    put(lamp_table, (51, 18), size=.9, on=.45)
    put(headphones, (10, 13), 14)
    put(cup, (29, -9), -20, glaze='#f0e8da')
    put(speaker, (42, 2), -14)
    daylight(62)
    aim((5, 0, 17), 124, 11)


def parcel(w, d, h, paper='#ee3f3a', band='#f6e2bf'):
    """A wrapped present."""
    box(w, d, h, plain(paper, .5), .15)
    silk = plain(band, .3, sheen=.5)
    box(w + .12, 1.7, h + .12, silk, .05)
    box(1.7, d + .12, h + .12, silk, .05)
    for s in (-1, 1):
        loop = flowing([(0, 0, h + .3), (s * 2.2, -.4, h + 2.6), (s * 5.0, -.6, h + 2.7), (s * 5.2, -.5, h + 1.2), (s * 2.6, -.2, h + .5),
            (0, 0, h + .3)])
        sweep(loop, .07, .95, silk, up=(0, 1, 0), sides=12)
        tail = flowing([(0, 0, h + .4), (s * 2, -1.6, h + .7), (s * 3.6, -3.2, h + .25), (s * 4.6, -4.4, h + .35)])
        sweep(tail, .75, .05, silk, sides=12)
    ball(.9, silk, (0, 0, h + .75), (1, .9, .8))


@scene('gift', exposure=1.)
def gift():
    room('#e8877a', '#e8877a', 34)
    stone = plain('#f2b3a6', .7)
    lathe(rounded([(0, 0), (15, 0, .2), (15, 6, .4), (0, 6)]), stone).location = (18, 8, 0)
    lathe(rounded([(0, 0), (9, 0, .2), (9, 11, .4), (0, 11)]), stone).location = (42, 12, 0)
    put(parcel, (15, 8, 6), 18, w=17, d=13, h=9, paper='#d8302c')
    put(parcel, (15.5, 8, 15), -8, w=10, d=9, h=6, paper='#f6e9d4', band='#d8302c')
    put(candle, (42, 12, 11), 0)
    put(parcel, (34, -8), -24, w=12, d=10, h=6, paper='#f6e9d4', band='#d8302c')
    put(perfume, (1, -4), -10)
    put(lipsticks, (14, -11), 10)
    put(chocolate, (47, -11), 16)
    daylight(56, leaves=False)
    aim((4, 0, 15), 110, 10)


@scene('night', exposure=1.6)
def night():
    room('#54627a', wood(**WALNUT, axis=0, scale=.35), 28)
    put(lamp_table, (34, 10), size=.9, on=.8, cord=False, glaze='#a9b4b8')
    put(candle, (10, -6), 0)
    put(clock, (17, 9), -14)
    put(notebook, (38, -10), 20, color='#3f5568')
    put(notebook, (38.4, -9.6, 1.5), 8, color='#c9a27a')
    put(cup, (24, -8), 20, glaze='#d9cdb8', milk=1)
    for at, power, size in (((30.5, 6.5, 20.5), 52000, 1.5), ((37.5, 6.5, 20.5), 52000, 1.5), ((34, 10, 32), 12000, 3), ((10, -6.5, 11.5), 2600, .8)):
        bulb = bpy.data.lights.new('bulb', 'POINT')
        bulb.energy, bulb.color, bulb.shadow_soft_size = power, rgb('#ffc27a')[:3], size
        obj = bpy.data.objects.new('bulb', bulb)
        obj.location = at
        bpy.context.collection.objects.link(obj)
    lamp((-60, -50, 70), (0, 0, 0), 60, .07, '#9db8ff')
    lamp((50, -70, 40), (20, 0, 5), 50, .05, '#ffc890')
    world(.09, .3, '#8fa6ff')
    aim((2, 0, 17), 100, 9)


# --- Shops ---

def shelf(z, w=170, d=26, x=0, wall=60, tones=OAK):
    """A board on the wall whose top is at height z."""
    move(box(w, d, 3, wood(**tones, axis=0, scale=.3), .25), (x, wall - d / 2, z - 3))
    brass = metal('#cfa669', .3)
    for s in (-1, 1):
        move(box(1.2, d * .8, 1.2, brass, .1), (x + s * w * .40, wall - d * .4, z - 4.2))


def sign(x, z, width, wall=60, ink='#ee3f3a', text='生活馆'):
    art = label([('TESSAMO', .36, 150, {'family': 'Noto Sans CJK SC', 'style': 'Bold', 'gap': 34}), (text, .78, 88, {'gap': 40})], (1200, 420),
        ink=ink)
    picture(width, width * .35, lambda a, b: (x + a, wall - .3, z + b), printed(art, .6, clear=True))


def row(z, *things, wall=60):
    """Stands things along a shelf: (x, product, turn, options)."""
    for x, build, turn, *more in things:
        options = dict(more[0]) if more else {}
        put(build, (x, wall - options.pop('out', 13), z), turn, options.pop('zoom', 1), **options)


@shop('shop-1')
def shop_home():
    room('#efe5d6', wood('#d9bd96', '#b28c60', axis=0, scale=.12), 60)
    sign(0, 150, 62)
    for z in (48, 92):
        shelf(z, 196)
    shelf(128, 60, x=-72)
    shelf(128, 60, x=72)
    row(128, (-86, vase, 0, dict(zoom=.8)), (-62, planter, 0), (60, candle, 0), (73, diffuser, 0), (88, candle, 0, dict(tint='#e7c9b8')))
    row(92, (-84, plates, 0), (-56, bowls, 0), (-34, teapot, 10), (-10, cup, -20), (3, cup, 20, dict(glaze='#c9d3c8')),
        (16, cup, -10, dict(glaze='#e9cfc0')),
        (38, kettle, -10), (62, thermos, 0), (72, thermos, 0, dict(color='#d9a58c')), (86, clock, -8))
    row(48, (-82, lamp_table, 0, dict(zoom=.95, cord=False)), (-50, towels, 4), (-14, basket, 20, dict(zoom=.85)),
        (22, lambda: towels(('#8fa9a6', '#f3eee4', '#d9c2ae')), -3), (54, planter, 0),
        (80, lamp_table, 0, dict(zoom=.95, glaze='#d9b09a', cord=False)))
    put(basket, (-74, 20), 20, 1.3)
    put(stool, (70, 14), 15, .8)
    put(blanket, (70, 14, 36.6), 15, .75)
    ground(put(lambda: put(cushion, turn=(70, 0, 0), color='#a9b5a2'), (-16, 40), -8))
    ground(put(lambda: put(cushion, turn=(70, 0, 0), color='#c98f6f'), (28, 42), 8))
    daylight(120, far=300, wall=60)
    aim((0, 30, 80), 248, 4, lens=50)


def crate(fruit, columns=5, rows=3, pitch=7.6, layers=2, w=42, d=27):
    """A wooden box full of fruit, tipped towards the customer by whoever places it."""
    grain = wood('#dcc199', '#b48d5c', axis=0, scale=.6)
    box(w, d, 1.2, grain, .1)
    for s in (-1, 1):
        for z in (1, 6.6):
            move(box(w, 1, 4.6, grain, .12), (0, s * d / 2, z))
            move(box(1, d, 4.6, grain, .12), (s * w / 2, 0, z))
    models = [fruit(i) for i in range(3)]
    d0 = dice(3)
    for k in range(layers):
        for i in range(columns - k % 2):
            for j in range(rows):
                parts = models[(i + j + k) % 3]
                at = ((i - (columns - 1 - k % 2) / 2) * pitch + d0.uniform(-.4, .4), (j - (rows - 1) / 2) * pitch + d0.uniform(-.4, .4),
                    3 + k * 5.2 + d0.uniform(0, .8))
                turn = d0.random() * 360
                for part in parts:
                    new = part.copy()
                    bpy.context.collection.objects.link(new)
                    move(new, at, (d0.uniform(-30, 30), d0.uniform(-30, 30), turn))
    for part in sum(models, []):
        bpy.data.objects.remove(part)


def stall(at, fruit, turn=0, **options):
    put(lambda: put(crate, (0, 0, 0), (24, 0, 0), fruit=fruit, **options), at, turn)


@material
def tiles(n, color='#dfe6dc', grout='#c3cbbf', w=15., h=7.5):
    """Glazed wall tiles in x and z."""
    flat = n('CombineXYZ', n('SeparateXYZ', n.place(), out=0), n('SeparateXYZ', n.place(), out=2), 0.)
    brick = n('TexBrick', Vector=flat, Color1=color, Color2=n.mix(.3, color, '#c9d6cb'), Mortar=grout, Scale=1., Mortar_Size=.18, Brick_Width=w,
        Row_Height=h)
    return dict(Base_Color=brick, Roughness=.22, Normal=n.bump(brick.node.outputs[1], -.6, .2))


@shop('shop-2')
def shop_food():
    room(tiles(), wood('#d9bd96', '#b28c60', axis=0, scale=.12), 60)
    sign(0, 157, 58, text='好食馆')
    shelf(118, 200)
    row(118, (-88, honey, 0), (-78, honey, 0), (-68, honey, 0), (-52, tea, 0), (-42, tea, 0, dict(color='#8a3a2e', text='正山小种')), (-32, tea, 0),
        (-12, coffee_bag, 0), (3, coffee_bag, 0, dict(color='#4b3a30')), (18, coffee_bag, 0), (38, glass_cup, 0), (48, glass_cup, 0),
            (62, nuts_jar, 0), (74, nuts_jar, 0, dict(kind=1)), (86, nuts_jar, 0, dict(kind=2)))
    counter = wood(**OAK, axis=0, scale=.3)
    move(box(230, 62, 5, counter, .4), (0, 24, 58))
    move(box(222, 54, 58, plain('#7f9482', .6), .3), (0, 26, 0))
    orange = lambda i: put(citrus_fruit, seed=i, leaf=False)
    lemon = lambda i: put(citrus_fruit, color='#f6cf2e', second='#f8dc50', long=1.22, radius=2.9, leaf=False, seed=i)
    red = lambda i: put(apple, seed=i, leaf=False)
    green = lambda i: put(avocado, (0, 0, -2), (0, 60, 0), .8)
    for x, fruit in ((-78, orange), (-27, red), (24, lemon), (75, green)):
        stall((x, 24, 68), fruit)
    for x in (-66, 66):
        put(pendant, (x, 10, 146), size=.95, color='#f1eadc')
    daylight(120, leaves=False, sunny=2.0)
    aim((0, 20, 100), 236, 4, lens=50)


@shop('shop-3')
def shop_living():
    room('#d9cdbd', wood('#cfae84', '#a67f54', axis=1, scale=.12), 130)
    sign(-78, 176, 78, wall=130, ink='#5b4636')
    put(lambda: rug(False), (10, 30), 0, 2.2)
    top = wood(**OAK, axis=0, scale=.25)
    lathe(rounded([(0, 70), (52, 70, .6), (52, 73.5, .8), (0, 73.5)]), top).location = (10, 30, 0)
    lathe(flowing([(0, 0), (24, 0), (22, 2), (8, 12), (6, 40), (9, 68), (20, 71), (0, 71)]), top).location = (10, 30, 0)
    put(vase, (16, 40, 73.5), 0, 1.15)
    put(tea_set, (-10, 22, 73.5), 10)
    put(plates, (38, 18, 73.5))
    put(pendant, (10, 30, 150), size=1.5)
    for x, y, turn in ((-62, 20, 10), (76, 12, 40), (44, -18, 0)):
        put(stool, (x, y), turn, 1.05)
    for z in (60, 104):
        shelf(z, 120, x=118, wall=130)
    row(104, (78, vase, 0, dict(zoom=.8)), (104, planter, 0), (124, clock, 0), (150, lamp_table, 0, dict(cord=False)), wall=130)
    row(60, (80, towels, 0), (118, basket, 20, dict(zoom=.9)), (152, towels, 0), wall=130)
    put(basket, (-112, 92), 20, 1.7)
    ground(put(lambda: put(cushion, turn=(70, 0, 0), color='#c98f6f', w=50), (-150, 100), 20))
    daylight(190, far=420, wall=130)
    aim((0, 40, 92), 330, 5, lens=42)


# --- Stories ---

def story(name, **look):
    return scene(name, size=(1500, 1000), **({'exposure': 1.} | look))


@story('story-1')
def morning_coffee():
    room('#e9dccb', wood(**OAK, axis=0, scale=.5), 34)
    linen((4, 2), 34, 24, '#f0e8da', 12)
    put(cup, (2, -2, .8), -25, glaze='#f0e8da', milk=1)
    put(coffee_bag, (17, 15), -12)
    put(beans, (25, -6), 0, n=26, spread=4.5)
    put(planter, (-20, 18), 0)
    daylight(40)
    aim((3, 0, 8), 52, 20, blur=2.2, focus=(2, -6, 6))


@story('story-2')
def breakfast():
    room('#dfe3d8', wood(**OAK, axis=0, scale=.45), 60)
    put(pan, (-7, 3), -150, food=True)
    put(plate, (26, 6), glaze='#f4eee2')
    put(half_citrus, (22, 5, 4.6), 10)
    put(half_citrus, (29.5, 8.5, 4.6), 70)
    put(cup, (20, -14), -30, glaze='#b8c4bb')
    put(citrus_fruit, (36, -9), 40, seed=3)
    linen((-22, -15), 22, 15, '#d9b8a2', 24)
    ground(put(lambda: egg(), (-22, 17), 0))
    ground(put(lambda: put(egg, turn=(80, 0, 0)), (-28, 13), 30))
    daylight(50, leaves=False)
    aim((4, 0, 2), 82, 56)


@story('story-3')
def tea_break():
    room('#b9c4b4', wood(**WALNUT, axis=0, scale=.45), 44)
    put(tray, (2, 2), -8, tones=OAK)
    put(teapot, (-4, 4, 1), -12, glaze='#f0e8da')
    put(cup, (13, -3, 1), 30, handle=False, drink='tea', glaze='#c9d3c8')
    put(tea, (30, 10), -8)
    put(tea_leaves, (26, -9), 0, n=70)
    put(cup, (-26, -8), 30, handle=False, drink='tea', glaze='#f0e8da')
    daylight(46)
    aim((2, 0, 7), 74, 26)


@story('story-4')
def quiet_evening():
    room('#d3c1ae', '#dccdbb', 60)
    put(cushion, (-20, 30, 16), (66, 0, 10), color='#c98f6f')
    put(cushion, (22, 32, 16), (66, 0, -8), color='#e9dcc6')
    put(blanket, (-16, 4), 14)
    put(notebook, (16, -4), -18, 1.2, color='#4f6b66')
    put(notebook, (16.4, -3.6, 1.8), -6, 1.2, color='#d9b98a')
    put(cup, (34, -8), 20, milk=1)
    put(candle, (46, 8))
    sun(3.6, 30, -60, color='#ffd09a', leaves=((72, 44, 1.2, 122), (24, 66, 1.1, 190)), wall=60, far=120)
    world(.42, .6, '#ffe9d2')
    aim((6, 8, 17), 110, 16)


@story('story-5')
def fresh_bath():
    room('#dbe5e3', '#f0efe9', 30)
    put(lambda: towels(('#9db5af', '#f3eee4')), (8, 8), -16)
    put(soap, (8, 7, 11.4), 10, color='#efe3cb')
    put(soap, (-12, -7), 30, color='#b9c9b2', band=False)
    put(shampoo, (-15, 7), -8, color='#3f5f56', text='沐浴露')
    for i in range(3):
        put(sprig, (14 + i, -9 - i, .8), (0, 86, 160 + i * 16), height=22, seed=i + 2, lean=2)
    daylight(40)
    aim((0, 0, 9), 62, 14, blur=3)


@story('story-6')
def fruit_board():
    room('#f0d2bf', '#f0d2bf', 80)
    put(board, (-4, 0), 14, w=40, d=26)
    on = 1.9
    put(half_citrus, (-12, 4, on + 3.4), 0)
    put(half_citrus, (-4, 8, on + 3.4), 50, flesh='#e8604a', rind='#ea8a3a')
    put(half_citrus, (-14, -5.5, on + 2.7), 20, flesh='#f5e07a', rind='#f4cb2a', radius=2.85, parts=9)
    put(lambda: ground(put(lambda: put(avocado, turn=(-90, 0, 0), half=True))), (3, -9, on), 30)
    put(lambda: ground(put(lambda: put(avocado, turn=(-90, 0, 0), half=True))), (11, -5, on), -20)
    put(citrus_fruit, (24, 14), 20, seed=2)
    put(apple, (-32, 12), 10)
    put(apple, (-33, 1), 130, seed=2, leaf=False)
    put(cherries, (26, -12), 30)
    put(greenery, (-26, -14, .6), 30, length=7, width=3.2)
    daylight(50, leaves=False)
    aim((0, 0, 2), 88, 66)


# --- The film ---

def film(take, frames=96):
    """A slow walk round the tea table; `take(number)` keeps each frame."""
    room('#c3cdbd', wood(**OAK, axis=0, scale=.45), 30)
    linen((0, 0), 44, 28, '#f0e8da', 8)
    put(teapot, (-4, 4, .8), 12, glaze='#f0e8da')
    put(cup, (11, -4, .8), 30, handle=False, drink='tea', glaze='#c9d3c8')
    put(cup, (2.4, -9, .8), 30, handle=False, drink='tea', glaze='#f0e8da')
    put(tea, (17, 10), -10)
    put(tea_leaves, (-13, -8, .8), n=46)
    daylight(44)
    leaves = [(o, o.matrix_world.copy(), i) for i, o in enumerate(o for o in bpy.data.objects if o.get('leaf'))]
    for i in range(frames):
        t = i / (frames - 1)
        for obj, rest, k in leaves:
            obj.matrix_world = Matrix.Translation((1.6 * math.sin(t * 9), 0, .9 * math.sin(t * 7 + 1))) @ rest
        old = bpy.context.scene.camera
        aim((2 - 1.5 * t, 0, 8.5), 52 - 9 * t, 16 + 3 * t, -16 + 30 * t, 70)
        if old:
            bpy.data.objects.remove(old)
        take(i)


# --- People ---

def face(tone='#f0c4a4', hair='#3a2a22', cut='short', shirt='#7fa096', glasses=False, beard=False):
    """A friendly clay figure, seen from the chest up."""
    clay = plain(tone, .55, soft=.12)
    locks = plain(hair, .6)
    ball(5, clay, (0, 0, 13), (1, .95, 1.06))
    lathe([(0, 5), (1.9, 5), (1.8, 9), (0, 9)], clay)
    lathe(flowing([(0, -6), (8.6, -6), (8.4, 0), (6.4, 4.4), (3.0, 6.4), (2.1, 6.9), (0, 6.9)]), plain(shirt, .75)).scale = (1, .72, 1)
    for s in (-1, 1):
        ball(1.0, clay, (s * 4.95, .2, 12.8), (.5, .8, 1))
        ball(.52, plain('#2b211c', .1, coat=1.), (s * 1.75, -4.55, 13.5), (.85, .5, 1.1), detail=4)
        ball(.85, plain('#ea9a86', .7), (s * 2.9, -3.83, 11.8), (1, .3, .7), detail=4)
        sweep(flowing([(s * 1.1, -4.65, 14.95), (s * 1.8, -4.55, 15.2), (s * 2.5, -4.25, 14.95)]), .17, mat=locks, sides=8)
    ball(.55, clay, (0, -4.95, 12.4), detail=4)
    sweep(flowing([(-1.15, -4.55, 11.2), (-.6, -4.66, 10.75), (0, -4.7, 10.6), (.6, -4.66, 10.75), (1.15, -4.55, 11.2)]), .16,
        mat=plain('#a8473c', .5), sides=8)
    if cut != 'none':
        ball(5.3, locks, (0, .95, 14.0), (1.02, .98, 1.02))
    if cut in ('short', 'fringe', 'long', 'bob'):
        for i in range(6):
            x = -3.4 + i * 1.36
            ball(1.5, locks, (x, -3.1 + abs(x) * .35, 17.2 - abs(x + 1) * .22), (.95, .75, 1.0 if cut != 'fringe' else 1.25), detail=4)
    if cut in ('long', 'bob'):
        drop = 7.6 if cut == 'long' else 5.4
        ball(1, locks, (0, 2.2, 12.2 if cut == 'bob' else 10.6), (5.9, 3.6, drop))
        for s in (-1, 1):
            ball(1, locks, (s * 5.0, -.3, 12.4 if cut == 'bob' else 11), (1.25, 2.0, drop * .72))
    if cut == 'bun':
        ball(2.3, locks, (0, 1.4, 20.3))
    if cut == 'curly':
        d = dice(5)
        for i in range(70):
            a, t = d.random() * math.tau, d.random() ** .7
            v = Vector((5.4 * math.sin(t * 1.75) * math.cos(a), 5.2 * math.sin(t * 1.75) * math.sin(a) + .9, 14 + 5.3 * math.cos(t * 1.75)))
            if v.y > -3.4 or v.z > 16.8:
                ball(1.35, locks, v, detail=3)
    if cut == 'cap':
        lathe(flowing([(5.55, 0), (5.6, 2), (4.9, 4.2), (2.6, 5.8), (0, 6.2)]), pile(shirt, size=.3, depth=.8)).location = (0, .4, 14.9)
        sweep([(5.55 * math.cos(a), 5.5 * math.sin(a) + .4, 15.4) for a in np.linspace(0, math.tau, 60, endpoint=False)], .55, 1.0,
            pile(shirt, size=.3, depth=.8), cyclic=True)
        ball(1.2, pile('#f3ecdf', size=.3), (0, .4, 21.6))
    if beard:
        ball(1, locks, (0, -.75, 10.4), (4.5, 4.05, 2.7))
        ball(1, clay, (0, -3.0, 11.4), (1.9, 1.9, 1.2))
    if glasses:
        frame = plain('#3b332b', .3)
        for s in (-1, 1):
            sweep([(s * 1.85 + 1.3 * math.cos(a), -5.1 + .12 * abs(s * 1.85 + 1.3 * math.cos(a)), 13.5 + 1.25 * math.sin(a)) for a in np.linspace(0,
                math.tau, 40, endpoint=False)], .14, mat=frame, cyclic=True, sides=8)
        sweep([(-.55, -5.05, 13.7), (.55, -5.05, 13.7)], .13, mat=frame, sides=8)


def pet(fur='#e9b98a', ears='cat', patch='#fbf3e6', shirt='#c9574c'):
    clay, pale = plain(fur, .65, soft=.05), plain(patch, .65)
    ball(5.4, clay, (0, 0, 13), (1.08, .92, .94))
    lathe(flowing([(0, -6), (6.8, -6), (6.6, 0), (4.6, 5), (3.4, 8), (0, 9)]), clay)
    sweep([(3.9 * math.cos(a), 3.9 * math.sin(a), 7.6) for a in np.linspace(0, math.tau, 50, endpoint=False)], .5, mat=plain(shirt, .5), cyclic=True)
    ball(.75, metal('#dcb67c', .25), (0, -4.3, 6.9), detail=4)
    ball(1, pale, (0, -3.7, 11.5), (2.5, 1.7, 1.7))
    ball(.62, plain('#4a2f2a', .2, coat=.6), (0, -5.35, 12.3), (1.15, .6, .8), detail=4)
    for s in (-1, 1):
        ball(.68, plain('#2b211c', .1, coat=1.), (s * 2.3, -4.45, 13.9), (.85, .5, 1.05), detail=4)
        ball(.9, plain('#ee9f8c', .7), (s * 3.7, -3.75, 12.2), (1, .3, .65), detail=4)
        sweep(flowing([(0, -5.35, 11.6), (s * .5, -5.3, 11.05), (s * 1.2, -5.1, 11.3)]), .13, mat=plain('#4a2f2a', .5), sides=8)
        if ears == 'cat':
            for mat, k, y in ((clay, 1, 0), (plain('#eeb3a2', .7), .62, -.75)):
                ear = lathe(flowing([(1.9 * k, 0), (1.5 * k, 1.6 * k), (.5 * k, 3.4 * k), (0, 3.8 * k)]), mat, 32)
                ear.scale = (1, .5, 1)
                bpy.context.view_layer.update()
                move(ear, (s * 3.5, -.4 + y, 16.6), (0, s * 22, 0))
        elif ears == 'dog':
            ball(1, plain(patch, .65) if patch != '#fbf3e6' else plain('#8a5a3a', .65), (s * 5.6, -.3, 13), (1.2, 1.8, 3.7))
        else:
            ear = ball(1, clay, squash=(1.25, .7, 4.4))
            move(ear, (s * 2.2, .3, 21), (0, s * 9, 0))
            inner = ball(1, plain('#eeb3a2', .7), squash=(.7, .3, 3.4))
            move(inner, (s * 2.2, -.35, 20.8), (0, s * 9, 0))


PEOPLE = [
    ('#f3d6c6', face, dict(cut='long', hair='#3a2a22', shirt='#ee6a5a')),
    ('#cfdcd2', face, dict(cut='short', hair='#2a211d', shirt='#f1e6d3', glasses=True)),
    ('#f2dfb4', pet, dict(fur='#e8a864', ears='cat')),
    ('#d5e0ea', face, dict(cut='bun', hair='#5a3a26', shirt='#6f8fa8', tone='#f4ccb0')),
    ('#ecd2cc', face, dict(cut='curly', hair='#2b1d17', shirt='#e9b64a', tone='#a9704c')),
    ('#dfe3c8', pet, dict(fur='#f0e3cf', ears='dog', shirt='#5f8f84')),
    ('#d9d3e6', face, dict(cut='bob', hair='#1f1a1c', shirt='#8d7fb0', glasses=True)),
    ('#f4dcc0', face, dict(cut='cap', hair='#4a3326', shirt='#d9705f')),
    ('#cfe3e0', face, dict(cut='short', hair='#8d8a86', shirt='#4f6b7a', beard=True, tone='#eab996')),
    ('#f6d3d0', pet, dict(fur='#f5efe8', ears='rabbit', shirt='#ee8f7a')),
    ('#dbe6c9', face, dict(cut='fringe', hair='#b5693a', shirt='#f3ecdf', tone='#f6d0b6')),
    ('#e6dccd', face, dict(cut='none', shirt='#a5543f', glasses=True, beard=True, hair='#3a2a22', tone='#c98d63')),
]


def portrait(ground, make, options):
    def build():
        put(make, **options)
        backdrop(ground, 60).location.z = -6
        light(26, paper=.6)
        aim((0, 0, 12.6 if make is face else 13.2), 21 if make is face else 23, 3, 0, 85)
    return build


for number, person in enumerate(PEOPLE, 1):
    scene(f'person-{number}', size=(200, 200), limit=12, folder='people', white=.82)(portrait(*person))
    SCENES[f'person-{number}'] = (*SCENES[f'person-{number}'][:3], f'people/{number}', SCENES[f'person-{number}'][4])
