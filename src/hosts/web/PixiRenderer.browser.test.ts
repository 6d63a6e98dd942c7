/*
 * Draws small scenes through `PixiRenderer` and compares single pixels with expected colours. Most
 * scenes use one 20 x 20 picture with a different colour in each quarter, so that a few probes
 * show where it lies, how it is turned and what is clipped. `beforeEach` puts a fresh 200 x 200
 * stage into the shared variable `stage`, which the helpers use, and `afterEach` closes it.
 * Coordinates have y pointing up. The later tests also take pixel data away from the renderer and
 * then watch `isLate` and `frameCount` to see which frames it skips, draws or repeats.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { BitmapFont, type FrameShape, SpineData, SpriteFrame } from '#engine/assets/assets';
import { LatePage } from '#engine/assets/LatePage';
import { Label } from '#engine/components/Label';
import { LabelOutline } from '#engine/components/LabelOutline';
import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { StencilMask } from '#engine/components/StencilMask';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import type { HeadlessHost } from '#hosts/headless/HeadlessHost';
import { eventually } from '#server/testing/eventually';
import { PackedPicture } from './PackedPicture';
import { type Colour, TestStage } from './testStage';
import { pageFrom, pageFromImage, pageOf } from './textures';
import { WebAssets } from './WebAssets';
import { WebSound } from './WebSound';

const RED: Colour = [255, 0, 0];
const GREEN: Colour = [0, 255, 0];
const BLUE: Colour = [0, 0, 255];
const WHITE: Colour = [255, 255, 255];
const BLACK: Colour = [0, 0, 0];

/**
 * Shape of an untrimmed 20 x 20 picture. Tests spread it and replace single fields, so a change
 * here moves the expected pixels of nearly all scenes.
 */
const WHOLE = { x: 0, y: 0, width: 20, height: 20, trimX: 0, trimY: 0, fullWidth: 20, fullHeight: 20, resolution: 1 };

function quartersOnCanvas(): HTMLCanvasElement {
  const canvas = document.createElement('canvas');
  canvas.width = 20;
  canvas.height = 20;
  const context = canvas.getContext('2d');
  // The index gives column and row: index 2, blue, has column 0 and row 1, so it fills the square
  // at (0, 10). On a canvas y points down, which makes this the lower left quarter.
  for (const [index, colour] of ['#f00', '#0f0', '#00f', '#fff'].entries()) {
    if (context) context.fillStyle = colour;
    context?.fillRect((index % 2) * 10, Math.floor(index / 2) * 10, 10, 10);
  }
  return canvas;
}

/** 20 x 20 pixels in four colours: red and green in the upper half, blue and white in the lower half. */
const quarters = (more: Partial<FrameShape> = {}): SpriteFrame =>
  new SpriteFrame('quarters', pageOf(quartersOnCanvas()), { ...WHOLE, ...more });

/** The picture of `quarters()`, but loaded from a file. */
async function storedQuarters(): Promise<SpriteFrame> {
  // `toBlob` writes PNG by default. PNG is lossless, so the colours can still be compared exactly
  // after decoding.
  const file = await new Promise<Blob | null>((done) => quartersOnCanvas().toBlob(done));
  return new SpriteFrame('stored', await pageFrom(file ?? new Blob(), 'quarters.png'), WHOLE);
}

let stage: TestStage;

async function restart(pixelRatio: number): Promise<void> {
  // `afterEach` closes only the stage that the variable holds at the end, so the one from
  // `beforeEach` must be closed here before it is replaced.
  stage.close();
  stage = await TestStage.open(200, 200, pixelRatio);
}

beforeEach(async () => {
  stage = await TestStage.open(200, 200);
});
afterEach(() => stage.close());

/**
 * The position is the centre of the picture, relative to the parent if there is one. `picture(50,
 * 50, 40)` covers 30 to 70 on both axes, so (40, 60) is the middle of its red quarter.
 */
function picture(x: number, y: number, size: number, frame = quarters(), parent?: Node): Sprite {
  const sprite = stage.add(x, y, size, size, parent).addComponent(Sprite);
  sprite.spriteFrame = frame;
  return sprite;
}

describe('the position and order of nodes', () => {
  // Expected colours around (50, 50): top left, top right, bottom left, bottom right.
  const cases: [string, (node: Node) => void, Colour[]][] = [
    ['upright', () => {}, [RED, GREEN, BLUE, WHITE]],
    ['mirrored', (node) => (node.scaleX = -1), [GREEN, RED, WHITE, BLUE]],
    ['upside down', (node) => (node.scaleY = -1), [BLUE, WHITE, RED, GREEN]],
    ['turned a quarter to the left', (node) => (node.angle = 90), [GREEN, WHITE, RED, BLUE]],
    [
      'with its anchor in the lower left corner',
      (node) => {
        // With this anchor the node extends 40 units right and up from (30, 30). It covers the
        // same square from 30 to 70 as the other cases, so the same four probes fit.
        node.anchorX = 0;
        node.anchorY = 0;
        node.position = { x: 30, y: 30 };
      },
      [RED, GREEN, BLUE, WHITE],
    ],
    [
      'with its anchor in a corner, turned and mirrored',
      (node) => {
        // The node first lies left of and above its position. The mirroring moves it below, and
        // the half turn then brings it to the right and above, back to the square from 30 to 70.
        // Mirroring vertically and turning by 180 degrees equals mirroring horizontally, hence
        // green and red change places.
        node.anchorX = 1;
        node.anchorY = 0;
        node.position = { x: 30, y: 30 };
        node.scaleY = -1;
        node.angle = 180;
      },
      [GREEN, RED, WHITE, BLUE],
    ],
  ];
  it.each(cases)('draws a picture %s', (_, turn, colours) => {
    const { node } = picture(50, 50, 40);
    turn(node);
    expect([stage.at(40, 60), stage.at(60, 60), stage.at(40, 40), stage.at(60, 40)]).toEqual(colours);
    // The square starts at x = 30, so this point must stay empty in all cases.
    expect(stage.at(25, 50)).toEqual(BLACK);
  });

  it('hides, shows, reorders and removes nodes', () => {
    const parent = stage.add(50, 50, 40, 40);
    const below = picture(0, 0, 40, quarters(), parent);
    const above = picture(0, 0, 40, quarters(), parent);
    // Both pictures cover the same place, and the probe lies in their white quarter. The tint
    // makes the upper one red there, so the colour tells which of the two is on top.
    above.color = 0xff0000;
    expect(stage.at(60, 40)).toEqual(RED);
    below.node.moveToEnd();
    expect(stage.at(60, 40)).toEqual(WHITE);
    // A higher priority wins over the order of the children, although `below` was just moved to
    // the end.
    above.node.priority = 5;
    expect(stage.at(60, 40)).toEqual(RED);
    above.node.active = false;
    expect(stage.at(60, 40)).toEqual(WHITE);
    below.node.removeFromParent();
    expect(stage.at(60, 40)).toEqual(BLACK);
    // Removing a node does not destroy it. It must be drawn again once it has a parent.
    parent.addChild(below.node);
    above.node.destroy();
    expect(stage.at(60, 40)).toEqual(WHITE);
    parent.destroy();
    expect(stage.at(60, 40)).toEqual(BLACK);
  });
});

it('keeps the borders of a stretched picture', () => {
  const slice = { left: 10, right: 10, top: 10, bottom: 10 };
  // The borders are 10 pixels wide, like the coloured quarters.
  const { node } = picture(100, 100, 100, quarters({ slice }));
  // The two borders of 10 units now fill the whole height, and only the 80 units between the left
  // and right borders are stretched. The picture covers x from 50 to 150 and y from 90 to 110, so
  // each probe lies in the middle of a corner.
  node.height = 20;
  expect([stage.at(55, 105), stage.at(145, 105), stage.at(55, 95), stage.at(145, 95)]).toEqual([
    RED,
    GREEN,
    BLUE,
    WHITE,
  ]);
  // With a quarter of the width filled, only the left end is visible.
  const sprite = node.getComponent(Sprite);
  if (sprite) sprite.fillX = 0.25;
  // A quarter of 100 units reaches from x = 50 to 75, so 80 is already outside.
  expect([stage.at(55, 105), stage.at(80, 105)]).toEqual([RED, BLACK]);
});

it('draws a picture when its file is loaded later, also in grey or after its node was destroyed', async () => {
  const { page, shape } = quarters();
  // `arrive` does nothing until the loader of `LatePage` runs. Drawing the scene has to start that
  // loader before `arrive(page)` is called. Otherwise `fetch` would wait for a promise that
  // nothing resolves.
  let arrive: (file: typeof page) => void = () => {};
  const late = new LatePage(20, 20, () => new Promise((resolve) => (arrive = resolve)));
  const frame = new SpriteFrame('late', late, shape);
  const grey = picture(100, 50, 20, frame);
  grey.grey = true;
  // This node is gone before the page arrives, so the arrival must cope with a picture that no
  // longer has a living node.
  picture(150, 50, 20, frame).node.destroy();
  picture(50, 50, 20, frame);
  expect(stage.at(45, 55)).toEqual(BLACK);
  arrive(page);
  await late.fetch();
  expect([stage.at(45, 55), stage.at(95, 55)]).toEqual([RED, [76, 76, 76]]);
});

it('blends the pixels of a picture that is drawn much smaller', async () => {
  const canvas = document.createElement('canvas');
  canvas.width = canvas.height = 40;
  // A new canvas is transparent and its fill colour is black. The gaps between the stripes
  // therefore show whatever is drawn behind the picture.
  const context = canvas.getContext('2d');
  // Black stripes with equal gaps. Without mipmaps, the picture would be completely black at a quarter of its size.
  for (let x = 1; x < 40; x += 4) context?.fillRect(x, 0, 2, 40);
  const file = await new Promise<Blob | null>((done) => canvas.toBlob(done));
  const shape = { ...WHOLE, width: 40, height: 40, fullWidth: 40, fullHeight: 40 };
  const frame = new SpriteFrame('stripes', await pageFrom(file ?? new Blob(), 'stripes.png'), shape);
  // A background. Its lower right quarter, behind the stripes, is white.
  picture(100, 100, 200);
  picture(150, 50, 10, frame);
  for (const x of [147.5, 150.5, 152.5]) {
    // At a quarter of the size, each pixel stands for four columns, of which the middle two are
    // black. Their average over white is about 127. The wide range allows for different filters,
    // but fails for pure black or pure white.
    expect(stage.at(x, 50)[0]).toBeGreaterThan(90);
    expect(stage.at(x, 50)[0]).toBeLessThan(165);
  }
});

it('fills a ring clockwise from the top', () => {
  const sprite = picture(50, 50, 40);
  const corners = () => [stage.at(40, 60), stage.at(60, 60), stage.at(40, 40), stage.at(60, 40)];
  // This is 135 degrees, which covers the upper right quarter and the lower right one down to its
  // diagonal. The point (52, 33) is also in the lower right quarter, but at about 173 degrees,
  // past the end of the filled part.
  sprite.fillRound = 0.375;
  expect([...corners(), stage.at(52, 33)]).toEqual([BLACK, GREEN, BLACK, WHITE, BLACK]);
  // Now 288 degrees are filled. The lower left probe at 225 degrees is inside, while the upper
  // left one at 315 degrees and (48, 67) at about 353 degrees are not.
  sprite.fillRound = 0.8;
  expect([...corners(), stage.at(48, 67)]).toEqual([BLACK, GREEN, BLUE, WHITE, BLACK]);
  sprite.fillRound = 1;
  expect(corners()).toEqual([RED, GREEN, BLUE, WHITE]);
});

it('draws a trimmed picture at its place, and repeats tiles', () => {
  const trimmed = { trimX: 20, trimY: 0, fullWidth: 40, fullHeight: 20 };
  // The full picture of 40 x 20 is drawn at twice its size, from x = 10 to 90. Its left 20 pixels
  // were trimmed, so colours start only at x = 50 and (30, 60) stays black.
  picture(50, 50, 80, quarters(trimmed)).node.height = 40;
  expect([stage.at(30, 60), stage.at(55, 65), stage.at(85, 35)]).toEqual([BLACK, RED, WHITE]);
  picture(150, 150, 50).tiled = true;
  // Tiles start at the top left: two of 20 units, then one that is cut to 10.
  expect([stage.at(130, 170), stage.at(150, 170), stage.at(170, 170), stage.at(174, 126)]).toEqual([
    RED,
    RED,
    RED,
    RED,
  ]);
  expect(stage.at(178, 170)).toEqual(BLACK);
});

describe('masks', () => {
  it('clip to the rectangle of the node, also inside another mask that is moved and scaled', () => {
    const outer = stage.add(100, 100, 100, 100);
    outer.addComponent(StencilMask);
    const inner = stage.add(50, 0, 60, 60, outer);
    inner.addComponent(StencilMask);
    // The picture is centred at (190, 100), and its red quarter reaches from x = -10 to 190 above
    // y = 100. All probes would be red without the masks, so black can only come from clipping.
    picture(40, 0, 400, quarters(), inner);
    // `inner` covers x from 120 to 180, and `outer` cuts it at 150.
    expect([stage.at(118, 120), stage.at(122, 120), stage.at(149, 120), stage.at(152, 120)]).toEqual([
      BLACK,
      RED,
      RED,
      BLACK,
    ]);
    // `outer` now covers x from 25 to 75. `inner` shrinks and moves with it and covers 60 to 90,
    // so only 60 to 75 remains visible.
    outer.scale = 0.5;
    outer.x = 50;
    expect([stage.at(59, 110), stage.at(61, 110), stage.at(74, 110), stage.at(76, 110)]).toEqual([
      BLACK,
      RED,
      RED,
      BLACK,
    ]);
    // Without the outer mask, `inner` still clips on its own, but 76 lies within its range from 60
    // to 90.
    outer.getComponent(StencilMask)?.destroy();
    expect(stage.at(76, 110)).toEqual(RED);
  });

  it('clip to shapes, and leave holes when inverted', () => {
    const node = stage.add(100, 100, 100, 100);
    const mask = node.addComponent(StencilMask);
    // Shapes use the coordinates of the node, so this circle lies around (120, 120) on the stage.
    mask.shapes = [{ kind: 'circle', x: 20, y: 20, radius: 10 }];
    picture(0, 0, 200, quarters(), node);
    expect([stage.at(120, 120), stage.at(80, 120)]).toEqual([GREEN, BLACK]);
    mask.inverted = true;
    expect([stage.at(120, 120), stage.at(80, 120)]).toEqual([BLACK, RED]);
    // The mask is still inverted here, so the point would stay black if the circle were still in
    // effect.
    mask.clear();
    expect(stage.at(120, 120)).toEqual(GREEN);
  });
});

describe('colours', () => {
  it('tint one node without its children, and show nodes grey and faded', () => {
    const parent = picture(100, 100, 100);
    parent.color = 0x000000;
    const child = picture(0, 0, 40, quarters(), parent.node);
    // (60, 60) belongs to the parent alone, whose blue quarter turns black. The child covers 80 to
    // 120 and keeps its blue, because a tint is not passed on to children.
    expect([stage.at(60, 60), stage.at(90, 90)]).toEqual([BLACK, BLUE]);
    child.grey = true;
    const [red, green, blue] = stage.at(90, 90);
    expect(red).toBe(blue);
    expect(red).toBe(green);
    expect(red).toBeGreaterThan(0);
    child.grey = false;
    // Unlike the tint, opacity does reach the children: 51 of 255 is a fifth, which leaves 51 of
    // the child's full blue over the black background.
    parent.node.addComponent(Opacity).opacity = 51;
    expect(stage.at(90, 90)).toEqual([0, 0, 51]);
  });

  it('fade a group as one picture, also under a mask', () => {
    const view = stage.add(100, 100, 100, 100);
    view.addComponent(StencilMask);
    const group = stage.add(0, 0, 100, 100, view);
    picture(0, 0, 200, quarters(), group).color = 0xff0000;
    picture(0, 0, 200, quarters(), group).color = 0x0000ff;
    const opacity = group.addComponent(Opacity);
    // The group is put together first and then faded to 102 of 255, so the blue picture hides the
    // red one completely. If each picture were faded by itself, about 61 of red would shine
    // through the blue.
    opacity.together = true;
    opacity.opacity = 102;
    // Both pictures are white in this corner before they are tinted. Only the upper one may be visible.
    expect([stage.at(120, 80), stage.at(160, 80)]).toEqual([[0, 0, 102], BLACK]);
  });
});

describe('texts', () => {
  const bounds = (pixels: Uint8Array, width: number) => {
    // There are four bytes for each pixel, and only the first, the red channel, is tested.
    // Dividing its index by 4 gives the number of the pixel. Rows count from the bottom, and
    // `right` and `top` lie just after the last lit pixel.
    const lit = [...pixels.keys()]
      .filter((index) => index % 4 === 0 && (pixels[index] ?? 0) > 40)
      .map((index) => index / 4);
    const xs = lit.map((index) => index % width);
    const ys = lit.map((index) => Math.floor(index / width));
    return { left: Math.min(...xs), right: Math.max(...xs) + 1, bottom: Math.min(...ys), top: Math.max(...ys) + 1 };
  };

  it.each([1, 2])('are as large as their layout and sharp at a pixel ratio of %d', async (ratio) => {
    await restart(ratio);
    const label = stage.add(100, 100.5, 0, 0).addComponent(Label);
    label.color = 0xffffff;
    label.font = 'title';
    label.fontSize = 40;
    // This character reaches nearly from edge to edge of its square.
    label.text = '王王';
    // The rows read back are as long as the canvas is in device pixels, 400 at a ratio of 2. Sizes
    // are divided by the ratio below to compare them with the layout.
    const size = 200 * ratio;
    const found = bounds(stage.read(0, 0, 200, 200), size);
    const { width, height } = label.layout;
    expect(label.node.width).toBe(width);
    expect((found.right - found.left) / ratio).toBeGreaterThan(width * 0.85);
    expect((found.right - found.left) / ratio).toBeLessThanOrEqual(width + 1);
    expect((found.top - found.bottom) / ratio).toBeLessThan(height);
    expect(Math.abs((found.left + found.right) / 2 / ratio - 100)).toBeLessThan(1.5);
    expect(Math.abs((found.bottom + found.top) / 2 / ratio - 100)).toBeLessThan(2.5);
    // Moving a text by a part of a unit must not change its pixels.
    const look = () => {
      const pixels = stage.read(0, 0, 200, 200);
      const { left, bottom } = bounds(pixels, size);
      // Copies 30 pixels of the lowest lit row, counted from the left edge of the text. The whole
      // text may therefore jump to another pixel, but a change in its soft edges is noticed.
      return [...pixels.subarray((bottom * size + left) * 4, (bottom * size + left + 30) * 4)];
    };
    const before = look();
    label.node.x += 0.4;
    label.node.y += 0.3;
    expect(look()).toEqual(before);
  });

  it('use letters of a bitmap font, also when the text becomes longer', () => {
    const letter = { advance: 10, at: [0, 0], frame: { rect: [0, 0, 10, 10] } };
    const pages = [{ file: '', size: 0, width: 20, height: 20, resolution: 1 }];
    // The letter is the red quarter of the page.
    const font = { size: 10, lineHeight: 10, baseline: 8, tinted: true, pages, letters: { 1: letter } };
    const data = { font, pages: [quarters().page] };
    const label = stage.add(100, 100, 0, 0).addComponent(Label);
    label.color = 0xffffff;
    label.fontSize = 20;
    label.text = '1';
    label.bitmapFont = new BitmapFont('digits', 10, 10, new Map([['1', 10]]), data);
    // The font is drawn at twice its size, so one letter covers 90 to 110 and five letters cover
    // 50 to 150. The outer probes are lit only by the long text, and they also show whether
    // letters are left over when it becomes short again.
    const row = () => [55, 95, 105, 145].map((x) => stage.at(x, 100));
    expect(row()).toEqual([BLACK, RED, RED, BLACK]);
    label.text = '11111';
    expect(row()).toEqual([RED, RED, RED, RED]);
    label.text = '1';
    expect(row()).toEqual([BLACK, RED, RED, BLACK]);
    label.bitmapFont = undefined;
    label.text = '';
    expect(row()).toEqual([BLACK, BLACK, BLACK, BLACK]);
  });

  it('show a new text, colour and outline in the next frame', () => {
    const label = stage.add(100, 100, 0, 0).addComponent(Label);
    label.color = 0xff0000;
    label.text = '■';
    label.fontSize = 60;
    expect(stage.at(100, 100)).toEqual(RED);
    label.color = 0x0000ff;
    expect(stage.at(100, 100)).toEqual(BLUE);
    // Counts pixels with strong green. The blue text has none, so any that are found belong to the
    // outline.
    const inked = () => stage.read(0, 0, 200, 200).filter((value, index) => index % 4 === 1 && value > 200).length;
    expect(inked()).toBe(0);
    const outline = label.node.addComponent(LabelOutline);
    outline.color = 0x00ff00;
    outline.width = 4;
    expect(stage.at(100, 100)).toEqual(BLUE);
    expect(inked()).toBeGreaterThan(100);
    label.text = '';
    expect(inked()).toBe(0);
  });
});

it('draws a skeleton in the pose of its component', () => {
  const assets = new WebAssets('', new WebSound());
  const region = { path: 'block', width: 20, height: 20 };
  const skeleton = assets.skeleton({
    json: {
      skeleton: { spine: '4.3.0' },
      bones: [{ name: 'root' }],
      slots: [{ name: 'slot', bone: 'root', attachment: 'block' }],
      skins: [{ name: 'default', attachments: { slot: { block: region } } }],
      animations: { slide: { bones: { root: { translate: [{}, { time: 1, x: 100, y: 50 }] } } } },
    },
    atlas: 'page.png\nsize:20,20\nfilter:Linear,Linear\nblock\nbounds:0,0,20,20\n',
    pages: [quarters().page],
  });
  const animation = { name: 'slide', duration: 1, events: [] };
  const component = stage.add(50, 50, 10, 10).addComponent(Skeleton);
  component.data = new SpineData('block', new Map([['slide', animation]]), ['default'], skeleton);
  expect([stage.at(45, 55), stage.at(55, 45)]).toEqual([RED, WHITE]);
  component.setAnimation('slide');
  // The root moves by (100, 50) within one second. Two quarter steps add up to half of it, which
  // puts the centre of the block at (100, 75) and the middle of its red quarter at (95, 80).
  engine.step(0.25);
  engine.step(0.25);
  expect([stage.at(95, 80), stage.at(45, 55)]).toEqual([RED, BLACK]);
});

it('draws the same picture after the graphics context was lost, and hides the canvas until then', async () => {
  picture(50, 50, 40);
  // The scene mixes a page made from a canvas, one decoded from a file, a mask with a shape and a
  // text, so that each of them has to come back after the loss.
  picture(50, 150, 40, await storedQuarters());
  const clipped = stage.add(150, 50, 20, 20);
  clipped.addComponent(StencilMask).shapes = [{ kind: 'circle', x: 0, y: 0, radius: 10 }];
  picture(0, 0, 40, quarters(), clipped);
  const label = stage.add(100, 150, 0, 0).addComponent(Label);
  label.color = 0xffffff;
  label.text = '野餐 12';
  const before = stage.read(0, 0, 200, 200);
  const { left, top } = stage.canvas.getBoundingClientRect();
  // `elementFromPoint` skips elements with `visibility: hidden`, so this tells whether the canvas
  // is both visible and able to receive touches.
  const isTouched = () => document.elementFromPoint(left + 50, top + 50) === stage.canvas;
  const touched = [isTouched()];
  const loss = stage.renderer.pixi.gl.getExtension('WEBGL_lose_context');
  const heard = (event: string) =>
    new Promise((done) => stage.canvas.addEventListener(event, () => setTimeout(done), { once: true }));
  // Starts to listen before the context is lost, so that the event cannot be missed. The timeout
  // in `heard` lets the other listeners finish first.
  const lost = heard('webglcontextlost');
  loss?.loseContext();
  await lost;
  // While the context is lost, `draw` still updates the views but returns before rendering. The
  // canvas must therefore stay hidden after this step.
  label.text = '野餐 13';
  engine.step(0);
  touched.push(isTouched());
  const restored = heard('webglcontextrestored');
  loss?.restoreContext();
  await restored;
  // The restored context alone does not show the canvas. Only the next frame that is really drawn
  // does.
  touched.push(isTouched());
  label.text = '野餐 12';
  // The picture from the file may have to be decoded again, which can take several frames, so the
  // comparison is repeated until it fits.
  await eventually(() => expect(stage.read(0, 0, 200, 200)).toEqual(before));
  expect([...touched, isTouched()]).toEqual([true, false, false, true]);
});

it('frees pictures that were not drawn for long, and draws no frame without them when they are needed again', async () => {
  const wide = document.createElement('canvas');
  wide.width = wide.height = 2048;
  const file = await new Promise<Blob | null>((done) => wide.toBlob(done));
  const first = picture(50, 50, 40, await storedQuarters());
  stage.at(0, 0);
  first.node.active = false;
  // Each page needs 16 MiB at four bytes per pixel, so eight of them take 128 MiB. Drawing them
  // one after the other pushes out the first picture, which is hidden meanwhile.
  for (let i = 0; i < 8; i++) {
    const page = await pageFrom(file ?? new Blob(), 'wide.png');
    const frame = new SpriteFrame('wide', page, { ...WHOLE, width: 2048, height: 2048 });
    const large = picture(100, 100, 20, frame);
    expect(stage.at(40, 60)).toEqual(BLACK);
    large.node.active = false;
  }
  const green = picture(50, 50, 40);
  green.color = 0x00ff00;
  const before = stage.read(0, 0, 200, 200);
  first.node.active = true;
  green.node.active = false;
  // `capture` renders at once, without asking whether all textures are ready, and does not change
  // `isLate`. Only the next call of `draw` finds that the picture has to be loaded.
  stage.renderer.capture(first.node).free();
  expect(stage.renderer.isLate).toBe(false);
  // While the picture is late, `draw` returns before rendering, so the canvas keeps the frame with
  // the green picture instead of showing a gap.
  stage.read(0, 0, 200, 200);
  expect(stage.read(0, 0, 200, 200)).toEqual(before);
  expect(stage.renderer.isLate).toBe(true);
  await eventually(() => expect(stage.at(40, 60)).toEqual(RED));
  expect(stage.renderer.isLate).toBe(false);
});

it('draws without a picture that could not be decoded, and decodes it again later, even if nothing changes', async () => {
  picture(50, 50, 40, await storedQuarters());
  const living = picture(150, 50, 40);
  expect(stage.at(40, 60)).toEqual(RED);
  // Only the next decoding fails. Later calls reach the browser's own function again, which makes
  // the second attempt succeed.
  const unpack = vi.spyOn(window, 'createImageBitmap').mockRejectedValueOnce(new Error('No memory.'));
  for (const packed of PackedPicture.instances) packed.pack();
  // This change asks for a new frame. The other picture has to appear in its new colour even
  // though the first one cannot be decoded.
  living.color = 0x00ff00;
  await eventually(() => expect([stage.at(140, 60), stage.at(160, 60)]).toEqual([BLACK, GREEN]));
  expect(stage.at(40, 60)).toEqual(BLACK);
  const { frameCount } = stage.renderer;
  // One frame starts to decode the picture, and the next one shows it.
  await eventually(() => {
    engine.step(0);
    // No node changes here. The frames come from `PackedPicture.redrawAt`, which `draw` compares
    // with the current time. The exact number also fails if the renderer keeps drawing afterwards.
    expect(stage.renderer.frameCount).toBe(frameCount + 2);
  });
  expect(stage.at(40, 60)).toEqual(RED);
  expect(unpack).toHaveBeenCalledTimes(2);
  unpack.mockRestore();
});

describe('a runtime that loads pictures only as images', () => {
  const open = async () => {
    const free = vi.fn();
    // Makes a new image for each call, because the previous one may already have been freed. The
    // counts of `load` and `free` must stay equal once a picture was drawn.
    const load = vi.fn(async () => {
      const image = new Image();
      image.src = quartersOnCanvas().toDataURL();
      await image.decode();
      return { image, free };
    });
    picture(50, 50, 40, new SpriteFrame('image', await pageFromImage(load), WHOLE));
    expect(stage.at(40, 60)).toEqual(RED);
    return { load, free };
  };

  it('frees an image after it was drawn, and loads it again when its texture was removed', async () => {
    const { load, free } = await open();
    expect([load, free].map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
    for (const packed of PackedPicture.instances) packed.pack();
    await eventually(() => {
      expect(stage.at(40, 60)).toEqual(RED);
      expect([load, free].map(({ mock }) => mock.calls.length)).toEqual([2, 2]);
    });
  });

  it('stands still for three seconds at most if the phone does not answer, and shows the image when it comes', async () => {
    const { load } = await open();
    let answer = (): void => {};
    // Keeps the working loader before it is replaced, so that `answer` can let the same kind of
    // image arrive later.
    const image = load.getMockImplementation();
    load.mockImplementation(async () => {
      await new Promise<void>((resolve) => {
        answer = resolve;
      });
      return image?.() ?? new Promise(() => {});
    });
    for (const packed of PackedPicture.instances) packed.pack();
    const start = performance.now();
    const now = vi.spyOn(performance, 'now');
    const isLateAfter = (seconds: number) => {
      // Only the renderer's view of the time moves, so the test does not really wait. Up to 2.9
      // seconds frames are held back, and from 3.1 seconds they are drawn without the picture.
      now.mockReturnValue(start + seconds * 1000);
      stage.at(0, 0);
      return stage.renderer.isLate;
    };
    expect([0, 2.9, 3.1, 60].map(isLateAfter)).toEqual([true, true, false, false]);
    expect(stage.at(40, 60)).toEqual(BLACK);
    answer();
    // Read before the promise callbacks run, so the late image must cause exactly one more frame.
    const { frameCount } = stage.renderer;
    await eventually(() => {
      engine.step(0);
      expect(stage.renderer.frameCount).toBe(frameCount + 1);
    });
    expect(stage.at(40, 60)).toEqual(RED);
    now.mockRestore();
  });

  it('skips no frame when it tries to load a missing image again', async () => {
    const { load } = await open();
    load.mockRejectedValue(new Error('No connection.'));
    for (const packed of PackedPicture.instances) packed.pack();
    await eventually(() => expect(stage.at(40, 60)).toEqual(BLACK));
    // `calls` is the live list of the mock and grows with each attempt, so its length has to be
    // stored as a number.
    const { calls } = load.mock;
    const attempts = calls.length;
    const { frameCount } = stage.renderer;
    const now = vi.spyOn(performance, 'now').mockReturnValue(performance.now() + 4000);
    engine.step(0);
    now.mockRestore();
    // The same step has to start one new attempt and draw one frame. A retry that made the frame
    // late would leave the second number at 0.
    expect([calls.length - attempts, stage.renderer.frameCount - frameCount]).toEqual([1, 1]);
    expect(stage.renderer.isLate).toBe(false);
  });
});

it('draws a picture in grey if its pixels are only on the graphics card', async () => {
  const sprite = picture(50, 50, 40, await storedQuarters());
  expect(stage.at(40, 60)).toEqual(RED);
  sprite.grey = true;
  const [red, green, blue] = stage.at(40, 60);
  // With -1 digits, the tolerance is 5, so values between 71 and 81 pass.
  expect(red).toBeCloseTo(76, -1);
  expect([green, blue]).toEqual([red, red]);
  expect(stage.at(60, 40)).toEqual(WHITE);
});

it('hides the canvas while the page shows the loading screen', () => {
  const { canvas, renderer } = stage;
  const sights: boolean[] = [];
  renderer.onVisibilityChange = (isSeen) => sights.push(isSeen);
  picture(50, 50, 40);
  const look = (covered: boolean) => {
    // Covering hides the canvas at once in the setter. Showing it again needs a drawn frame, hence
    // the step.
    renderer.covered = covered;
    engine.step(0);
    return canvas.style.visibility;
  };
  expect([look(true), look(false), look(true), look(false)]).toEqual(['hidden', 'visible', 'hidden', 'visible']);
  // There are only three reports for four changes. The canvas is already hidden before its first
  // frame, so covering it then reports nothing.
  expect(sights).toEqual([true, false, true]);
});

it("continues to draw while power is saved if the device's clock is set back", async () => {
  const { renderer } = stage;
  const { clock } = engine.host as HeadlessHost;
  const deviceTime = vi.spyOn(Date, 'now');
  renderer.savesPower = true;
  const { frameCount } = renderer;
  deviceTime.mockReturnValue(1);
  await eventually(() => {
    // A pause lasts at most 500 milliseconds of the host's clock, so this ends it, whatever
    // `Date.now` returns.
    clock.forward(1000);
    renderer.invalidate();
    engine.step(0.1);
    // One frame is not enough: the second one proves that the pause after the first has ended.
    expect(renderer.frameCount).toBeGreaterThan(frameCount + 1);
  });
  deviceTime.mockRestore();
});

it('draws nothing while nothing changes', async () => {
  const sprite = picture(50, 50, 40);
  const { renderer } = stage;
  // Draws the frame that the new picture asked for, so that the count below starts from a state
  // without open changes.
  stage.at(0, 0);
  const { frameCount } = renderer;
  engine.step(0.1);
  expect(renderer.frameCount).toBe(frameCount);
  sprite.node.x++;
  engine.step(0.1);
  expect(renderer.frameCount).toBe(frameCount + 1);
});

it('captures a node with its children, at its position on the screen', () => {
  const { node } = picture(50, 50, 40);
  picture(150, 50, 40);
  const frame = stage.renderer.capture(node);
  // Hides the captured node, so that the colours at its place can come only from the copy. The
  // capture is as large as the canvas, so a copy of 200 units in the centre lies exactly over it.
  node.active = false;
  const copy = picture(100, 100, 200, frame);
  expect([stage.at(40, 60), stage.at(60, 40), stage.at(160, 40)]).toEqual([RED, WHITE, WHITE]);
  copy.node.y += 50;
  // Only the captured node moves up with the copy. At (160, 90) the second picture would appear if
  // it had been captured too.
  expect([stage.at(40, 110), stage.at(40, 60), stage.at(160, 90)]).toEqual([RED, BLACK, BLACK]);
});
