"""Renders the scene and develops the picture: removes the noise, sets exposure and tone, writes WebP."""
import io
import os
import tempfile

import bpy
import numpy as np
from numba import njit, prange, set_num_threads
from PIL import Image, ImageFilter

THREADS = int(os.environ.get('STUDIO_THREADS', 5))


def expose(width, height, samples):
    """Renders twice with half the samples each; the difference of the two tells the noise."""
    scene = bpy.context.scene
    scene.render.resolution_x, scene.render.resolution_y = width, height
    scene.render.resolution_percentage = 100
    scene.render.threads_mode, scene.render.threads = 'FIXED', THREADS
    scene.render.use_persistent_data = True
    scene.cycles.samples = max(1, samples // 2)
    scene.view_layers[0].cycles.denoising_store_passes = True
    scene.use_nodes = True
    tree = scene.node_tree
    tree.nodes.clear()
    layers = tree.nodes.new('CompositorNodeRLayers')
    frames = []
    with tempfile.TemporaryDirectory() as folder:
        files = tree.nodes.new('CompositorNodeOutputFile')
        files.base_path = folder
        files.format.file_format, files.format.color_depth = 'OPEN_EXR', '32'
        files.file_slots.clear()
        for name in ('Image', 'Denoising Albedo', 'Denoising Normal'):
            files.file_slots.new(name)
            tree.links.new(layers.outputs[name], files.inputs[name])
        for seed in (1, 2):
            scene.cycles.seed = seed
            bpy.ops.render.render()
            frames.append([read(folder, name) for name in ('Image', 'Denoising Albedo', 'Denoising Normal')])
    return frames


def read(folder, name):
    path = next(os.path.join(folder, f) for f in os.listdir(folder) if f.startswith(name))
    image = bpy.data.images.load(path)
    w, h = image.size
    data = np.empty(w * h * 4, np.float32)
    image.pixels.foreach_get(data)
    bpy.data.images.remove(image)
    os.remove(path)
    return np.ascontiguousarray(np.nan_to_num(data.reshape(h, w, 4)[::-1, :, :3]))


@njit(parallel=True, fastmath=True)
def means(guide, noisy, variance, features, doubt, reach, strength):
    """Non-local means of `noisy`; the weights come from `guide` and the features, each with its variance."""
    h, w, _ = guide.shape
    out = np.zeros_like(noisy)
    for y in prange(h):
        for x in range(w):
            total = np.float32(0)
            r = g = b = np.float32(0)
            for dy in range(-reach, reach + 1):
                v = y + dy
                if v < 0 or v >= h:
                    continue
                for dx in range(-reach, reach + 1):
                    u = x + dx
                    if u < 0 or u >= w:
                        continue
                    f = np.float32(0)
                    for c in range(features.shape[2]):
                        d = features[y, x, c] - features[v, u, c]
                        f += d * d
                    unsure = doubt[y, x] + doubt[v, u]
                    f = max(f - unsure, np.float32(0)) / (1 + 3 * unsure)
                    if f > 4:
                        continue
                    total_d = np.float32(0)
                    count = 0
                    for py in range(-1, 2):
                        for px in range(-1, 2):
                            y1, x1, y2, x2 = y + py, x + px, v + py, u + px
                            if y1 < 0 or y2 < 0 or x1 < 0 or x2 < 0 or y1 >= h or y2 >= h or x1 >= w or x2 >= w:
                                continue
                            a, q = variance[y1, x1], variance[y2, x2]
                            for c in range(3):
                                d = guide[y1, x1, c] - guide[y2, x2, c]
                                total_d += (d * d - (a + min(a, q))) / (np.float32(1e-6) + strength * (a + q))
                            count += 3
                    weight = np.exp(-max(total_d / count, np.float32(0)) - f)
                    total += weight
                    r += weight * noisy[v, u, 0]
                    g += weight * noisy[v, u, 1]
                    b += weight * noisy[v, u, 2]
            out[y, x, 0], out[y, x, 1], out[y, x, 2] = r / total, g / total, b / total
    return out


def blur(a, radius):
    """A box blur of a plane."""
    pad = np.pad(a, radius + 1, mode='edge')[:-1, :-1].cumsum(0, dtype=np.float64).cumsum(1)
    k = 2 * radius + 1
    pad = np.pad(pad, ((1, 0), (1, 0)))[1:, 1:]
    return ((pad[k:, k:] - pad[:-k, k:] - pad[k:, :-k] + pad[:-k, :-k]) / k ** 2).astype(np.float32)


def clean(frames, reach=8):
    set_num_threads(THREADS)
    (a, albedo_a, normal_a), (b, albedo_b, normal_b) = frames
    albedo, normal = (albedo_a + albedo_b) / 2, (normal_a + normal_b) / 2
    # Behind glass the albedo is noisy itself: there the two halves differ as much as the neighbours do.
    grey = albedo.mean(2)
    unsure = blur((albedo_a - albedo_b).mean(2) ** 2 / 4, 3)
    spread = blur(grey ** 2, 3) - blur(grey, 3) ** 2
    unclear = np.clip((unsure / (spread + 1e-6) - .25) * 3, 0, 1)
    smooth = np.stack([blur(albedo[..., c], 3) for c in range(3)], 2)
    albedo = albedo * (1 - unclear[..., None]) + smooth * unclear[..., None]
    base = np.maximum(albedo, .04)
    a, b = np.log1p(a / base), np.log1p(b / base)
    features = np.concatenate([albedo * 6, normal * 4], 2).astype(np.float32)
    doubt = blur((((albedo_a - albedo_b) * 6) ** 2 + ((normal_a - normal_b) * 4) ** 2).sum(2) / 4, 1) * unclear
    for strength in (.45, .25):
        variance = blur(((a - b) ** 2).mean(2) / 2, 3) + 1e-7
        a, b = (means(b, a, variance, features, doubt, reach, np.float32(strength)),
                means(a, b, variance, features, doubt, reach, np.float32(strength)))
    return np.expm1((a + b) / 2) * base


def tone(light, exposure=None, white=.84):
    """Linear light to sRGB. Without an exposure, the four corners (the backdrop) come out at `white` on average."""
    h, w, _ = light.shape
    if exposure is None:
        corners = [np.median(light[y, x].reshape(-1, 3), 0).max()
                   for y in (slice(h // 12), slice(-h // 12, None)) for x in (slice(w // 8), slice(-w // 8, None))]
        exposure = white / np.mean(corners)
    x = np.maximum(light * exposure, 0)
    knee = .72
    x = np.where(x > knee, knee + (1 - knee) * (1 - np.exp(-(x - knee) / (1 - knee))), x)
    x = np.where(x <= .0031308, 12.92 * x, 1.055 * np.maximum(x, 1e-8) ** (1 / 2.4) - .055)
    x = x + .16 * (x - .5) * x * (1 - x) * 4
    return Image.fromarray((np.clip(x, 0, 1) * 255 + .5).astype(np.uint8))


def save(image, path, limit, quality=88):
    """Writes WebP of at most `limit` kB."""
    os.makedirs(os.path.dirname(path), exist_ok=True)
    while True:
        out = io.BytesIO()
        image.save(out, 'WEBP', quality=quality, method=6)
        if out.tell() <= limit * 1024 or quality < 40:
            break
        quality -= 4
    with open(path, 'wb') as file:
        file.write(out.getvalue())


def shoot(path, width, height, samples=64, limit=45, scale=1, **look):
    light = clean(expose(round(width * scale), round(height * scale), samples))
    image = tone(light, **look)
    if scale != 1:
        image = image.resize((width, height), Image.LANCZOS)
    if scale >= 1:
        image = image.filter(ImageFilter.UnsharpMask(.8, 45, 1))
    save(image, path, limit)
    return image
