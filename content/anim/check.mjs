// Plays figures in a browser, checks their animations, and saves pictures of them.
// `npm run figures [part of a path ...]` plays only some figures. Without arguments, plays all. The pictures are PNG
// files in .screenshots/figures.
// Checks that each animation finishes and sends its events. Also compares the animations in `chains`: each must start
// with the last pose of the animation before it.
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:http';
import { createRequire } from 'node:module';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { chromium } from 'playwright';
import sharp from 'sharp';
import { figureFiles } from '#tools/content/figureFiles';
import { launchOptions } from '../../tools/chromium.mjs';
import { figures, pictures, scenes } from './figures.mjs';

const require = createRequire(import.meta.url);
const root = fileURLToPath(new URL('../../', import.meta.url));
const sheets = join(root, '.screenshots', 'figures');
const wanted = process.argv.slice(2);
const chosen = (path) => !wanted.length || wanted.some((text) => path.includes(text));
const files = new Map([
  ...(await figureFiles(root, chosen)),
  ['/pixi.js', readFileSync(join(dirname(require.resolve('pixi.js')), '../dist/pixi.min.js'))],
  [
    '/spine.js',
    readFileSync(join(dirname(require.resolve('@esotericsoftware/spine-pixi-v8')), 'iife/spine-pixi-v8.min.js')),
  ],
  [
    '/',
    '<!doctype html><meta charset="utf-8"><link rel="icon" href="data:,"><script src="/pixi.js"></script><script src="/spine.js"></script>',
  ],
]);

const server = createServer((request, response) => {
  const url = decodeURIComponent(new URL(request.url, 'http://x').pathname);
  const content = files.get(url);
  if (!content) response.statusCode = 404;
  if (url.endsWith('.webp')) response.setHeader('content-type', 'image/webp');
  response.end(content);
});
await new Promise((resolve) => server.listen(0, '127.0.0.1', resolve));
const browser = await chromium.launch(
  launchOptions('--use-angle=swiftshader', '--enable-unsafe-swiftshader', '--no-sandbox'),
);
const page = await browser.newPage();
page.on('pageerror', (error) => console.log('page:', error.message));
page.on(
  'console',
  (message) =>
    ['error', 'warning'].includes(message.type()) &&
    !/GPU stall|swiftshader|GL Driver/i.test(message.text()) &&
    console.log('page:', message.text()),
);
await page.goto(`http://127.0.0.1:${server.address().port}/`);

/** Runs in the browser page. Loads a figure, checks it, and renders pictures of its animations. */
async function inspect({ path, chains, events, columns, paper, view, skin, hero }) {
  if (!window.renderer) {
    window.renderer = await PIXI.autoDetectRenderer({
      preference: 'webgl',
      width: 64,
      height: 64,
      antialias: true,
      preserveDrawingBuffer: true,
      backgroundAlpha: 0,
    });
  }
  const { renderer } = window;
  await PIXI.Assets.load([
    { alias: `${path}.data`, src: `/${path}.json` },
    { alias: `${path}.atlas`, src: `/${path}.atlas` },
  ]);
  const make = () => {
    const figure = spine.Spine.from({ skeleton: `${path}.data`, atlas: `${path}.atlas`, autoUpdate: false });
    if (skin) figure.skeleton.setSkin(skin);
    return figure;
  };
  const problems = [];
  const step = 1 / 30;
  const box = [Infinity, Infinity, -Infinity, -Infinity];
  const first = make();
  const { animations } = first.skeleton.data;
  for (const animation of animations) {
    const figure = make();
    let completed = 0;
    const fired = [];
    figure.state.addListener({ complete: () => completed++, event: (_entry, event) => fired.push(event.data.name) });
    figure.state.setAnimation(0, animation.name, false);
    const count = Math.max(1, Math.ceil(animation.duration / step));
    for (let i = 0; i <= count; i++) {
      figure.update(i ? animation.duration / count : 0);
      const rect = figure.skeleton.getBoundsRect();
      if (Number.isFinite(rect.width)) {
        box[0] = Math.min(box[0], rect.x);
        box[1] = Math.min(box[1], rect.y);
        box[2] = Math.max(box[2], rect.x + rect.width);
        box[3] = Math.max(box[3], rect.y + rect.height);
      }
    }
    figure.update(0.01);
    if (completed !== 1) problems.push(`${animation.name} completes ${completed} times`);
    for (const name of events[animation.name] ?? [])
      if (!fired.includes(name)) problems.push(`${animation.name}: no event ${name}`);
    figure.destroy();
  }
  const frame = view ?? [Math.max(-460, box[0]), Math.max(-760, box[1]), Math.min(460, box[2]), Math.min(760, box[3])];
  const [width, height] = [frame[2] - frame[0], frame[3] - frame[1]];
  const zoom = Math.min(230 / width, 300 / height, 1.6);
  const cell = [Math.ceil(width * zoom) + 6, Math.ceil(height * zoom) + 6];
  const place = (figure, x, y) => {
    figure.scale.set(zoom);
    figure.position.set(x + 3 - frame[0] * zoom, y + 3 - frame[1] * zoom);
  };
  /** Returns a new figure in the pose that the animation has after `time` seconds. */
  const posed = (name, time, loop = false) => {
    const figure = make();
    figure.state.setAnimation(0, name, loop);
    figure.update(0);
    const count = Math.ceil(time / step);
    for (let i = 0; i < count; i++) figure.update(time / count);
    return figure;
  };
  const pixels = (figure) => {
    const stage = new PIXI.Container();
    place(figure, 0, 0);
    stage.addChild(figure);
    const result = renderer.extract.pixels({
      target: stage,
      frame: new PIXI.Rectangle(0, 0, ...cell),
      resolution: 1,
    }).pixels;
    figure.destroy();
    return result;
  };
  const differ = (a, b) => {
    let sum = 0;
    for (let i = 0; i < a.length; i++) sum += Math.abs(a[i] - b[i]);
    return (sum / a.length).toFixed(2);
  };
  const duration = (name) => first.skeleton.data.findAnimation(name).duration;
  for (const chain of chains) {
    chain.split(' > ').forEach((part, i, all) => {
      const [name, next] = [part.replace('*', ''), all[i + 1]?.replace('*', '')];
      const end = pixels(posed(name, duration(name) - 1e-4));
      if (part.endsWith('*')) {
        const off = differ(end, pixels(posed(name, 0)));
        if (off > 0.35) problems.push(`${name} does not join: ${off}`);
      }
      if (next) {
        const off = differ(end, pixels(posed(next, 0)));
        if (off > 0.35) problems.push(`${name} > ${next} does not join: ${off}`);
      }
    });
  }
  // Finds the moment that the overview shows: the one with the highest score. Visible pixels and edges increase the
  // score.
  const best = { score: -1 };
  for (const { name, duration: lasts } of animations.filter((each) => !hero || each.name === hero)) {
    for (const share of [0.25, 0.4, 0.55, 0.7]) {
      const moment = pixels(posed(name, lasts * share));
      let score = 0;
      for (let i = 8; i < moment.length; i += 8)
        score += moment[i + 3] / 60 + Math.abs(moment[i] - moment[i - 8]) + Math.abs(moment[i + 1] - moment[i - 7]);
      if (score > best.score) Object.assign(best, { score, name, time: lasts * share });
    }
  }
  const card = new PIXI.Container();
  card.addChild(new PIXI.Graphics().rect(0, 0, 150, 172).fill(paper));
  const shown = posed(best.name, best.time);
  const fit = Math.min(146 / width, 152 / height, 1.1);
  const mask = new PIXI.Graphics().rect(2, 2, 146, 152).fill(0xffffff);
  shown.mask = mask;
  shown.scale.set(fit);
  shown.position.set(75 - (frame[0] + width / 2) * fit, 78 - (frame[1] + height / 2) * fit);
  const caption = new PIXI.Text({ text: path.split('/').at(-1), style: { fontSize: 12, fill: 0x999999 } });
  caption.position.set(4, 156);
  card.addChild(mask, shown, caption);
  renderer.resize(150, 172);
  renderer.render({ container: card });
  const overview = renderer.canvas.toDataURL('image/png').split(',')[1];
  card.destroy({ children: true });
  const stage = new PIXI.Container();
  const label = 16;
  const [wide, tall] = [cell[0] * columns, (cell[1] + label) * animations.length];
  stage.addChild(new PIXI.Graphics().rect(0, 0, wide, tall).fill(paper));
  animations.forEach((animation, row) => {
    const title = new PIXI.Text({
      text: `${animation.name}  ${animation.duration.toFixed(2)} s`,
      style: { fontSize: 12, fill: 0x888888 },
    });
    title.position.set(4, row * (cell[1] + label));
    stage.addChild(title);
    for (let column = 0; column < columns; column++) {
      const window = new PIXI.Container();
      const [x, y] = [column * cell[0], row * (cell[1] + label) + label];
      const mask = new PIXI.Graphics().rect(x, y, cell[0] - 2, cell[1] - 2).fill(0xffffff);
      const figure = posed(animation.name, (animation.duration * column) / (columns - 1) - (column ? 1e-4 : 0));
      place(figure, x, y);
      window.addChild(mask, figure);
      window.mask = mask;
      stage.addChild(window);
    }
  });
  renderer.resize(wide, tall);
  renderer.render({ container: stage });
  const image = renderer.canvas.toDataURL('image/png').split(',')[1];
  stage.destroy({ children: true });
  first.destroy();
  await PIXI.Assets.unload([`${path}.data`, `${path}.atlas`]);
  return {
    problems,
    image,
    overview,
    times: animations.map(({ name, duration: lasts }) => `${name} ${lasts.toFixed(2)}`).join(', '),
  };
}

/** Runs in the browser page. Renders several figures together, 2.5 seconds after they start. */
async function compose({ walls, wallSize, figures }) {
  const { renderer } = window;
  const [width, height] = [180, 320];
  const zoom = height / 1334;
  const stage = new PIXI.Container();
  stage.addChild(new PIXI.Graphics().rect(0, 0, width, height).fill('#5B4557'));
  if (walls) {
    const wall = new PIXI.Sprite(await PIXI.Assets.load(`/${walls}.webp`));
    wall.anchor.set(0.5);
    wall.position.set(width / 2, height / 2);
    wall.setSize(wallSize[0] * zoom, wallSize[1] * zoom);
    stage.addChild(wall);
  }
  for (const [path, plays, x, y, size = 1] of figures) {
    await PIXI.Assets.load([
      { alias: `${path}.data`, src: `/${path}.json` },
      { alias: `${path}.atlas`, src: `/${path}.atlas` },
    ]);
    const figure = spine.Spine.from({ skeleton: `${path}.data`, atlas: `${path}.atlas`, autoUpdate: false });
    for (const [i, part] of plays.split(' > ').entries()) {
      figure.state[i ? 'addAnimation' : 'setAnimation'](0, part.replace('*', ''), part.endsWith('*'), 0);
    }
    for (let i = 0; i < 75; i++) figure.update(1 / 30);
    figure.scale.set(zoom * size);
    figure.position.set(width / 2 + x * zoom, height / 2 - y * zoom);
    stage.addChild(figure);
  }
  renderer.resize(width - 2, height - 2);
  renderer.render({ container: stage });
  return renderer.canvas.toDataURL('image/png').split(',')[1];
}

mkdirSync(sheets, { recursive: true });
const columns = Number(process.env.MOMENTS ?? 6);
const cards = [];
let bad = 0;
for (const [path, recipe] of Object.entries(figures)) {
  if (!chosen(path)) continue;
  const { chains = [], animations, paper = '#FFF1DB', view, skin, hero } = recipe();
  const events = Object.fromEntries(
    Object.entries(animations).map(([name, moves]) => [name, moves.flat(Infinity).flatMap((move) => move.event ?? [])]),
  );
  const { problems, image, overview, times } = await page.evaluate(inspect, {
    path,
    chains,
    events,
    columns,
    paper,
    view,
    skin,
    hero,
  });
  writeFileSync(join(sheets, `${path.replaceAll('/', '-').replaceAll('--', '-')}.png`), Buffer.from(image, 'base64'));
  cards.push(Buffer.from(overview, 'base64'));
  bad += problems.length;
  console.log(
    `${problems.length ? 'BAD ' : 'ok  '}${path}: ${times}${problems.map((text) => `\n      ${text}`).join('')}`,
  );
}
const row = (images, [width, height], top) =>
  images.map((input, i) => ({
    input,
    left: (i % Math.floor(1800 / width)) * width,
    top: top + Math.floor(i / Math.floor(1800 / width)) * height,
  }));
const views = [];
if (!wanted.length)
  for (const scene of scenes)
    views.push(
      Buffer.from(await page.evaluate(compose, { ...scene, wallSize: pictures[scene.walls]?.box.slice(2) }), 'base64'),
    );
const placed = row(views, [180, 320], 0);
const below = Math.ceil(views.length / 10) * 320;
await sharp({
  create: { width: 1800, height: below + Math.ceil(cards.length / 12) * 172, channels: 3, background: '#FFF1DB' },
})
  .composite([...placed, ...row(cards, [150, 172], below)])
  .png({ palette: true, quality: 90, effort: 8 })
  .toFile(join(sheets, 'figures.png'));
await browser.close();
server.close();
process.exitCode = bad ? 1 : 0;
