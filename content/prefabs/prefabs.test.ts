import { readdirSync } from 'node:fs';
import { dirname } from 'node:path';
import { fileURLToPath } from 'node:url';
import { expect, it } from 'vitest';
import { atlases } from '#content/art/atlases';
import { atlasFrame } from '#engine/assets/formats';
import { BlockInput } from '#engine/components/BlockInput';
import { Button } from '#engine/components/Button';
import { Label, Overflow } from '#engine/components/Label';
import { Layout, LayoutType } from '#engine/components/Layout';
import { ScrollView } from '#engine/components/ScrollView';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import { Node } from '#engine/Node';
import { compilePrefab, NodeDraft } from '#engine/prefab/builder';
import { instantiate } from '#engine/prefab/instantiate';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { fontSize, space } from '#framework/constants/style';
import { ViewOptions } from '#framework/views/ViewOptions';
import { PriceButton } from '#framework/widgets/PriceButton';
import { Stage } from '#hosts/headless/Stage';

const folder = fileURLToPath(new URL('.', import.meta.url));
const files = readdirSync(folder, { recursive: true, encoding: 'utf8' })
  .filter((file) => file.endsWith('.ts') && !file.endsWith('.test.ts') && !file.startsWith('kit'))
  .map((file) => file.slice(0, -3));

const modules = await Promise.all(files.map(async (file) => [file, await import(`${folder}${file}.ts`)] as const));
const drafts = modules.flatMap(([file, made]) =>
  [made, made.default ?? {}]
    .flatMap((each) => Object.entries(each))
    .filter((entry): entry is [string, NodeDraft] => entry[1] instanceof NodeDraft)
    .map(([name, draft]) => [`${file} ${name}`, draft] as const),
);

function* all(draft: NodeDraft): Generator<NodeDraft> {
  yield draft;
  for (const child of draft.children) yield* all(child);
}

const isButton = ({ parts }: NodeDraft) =>
  parts.some(({ type }) => type === Button || type.prototype instanceof Button);
const isPriceButton = ({ parts }: NodeDraft) => parts.some(({ type }) => type === PriceButton);
const textsOn = ({ parts }: NodeDraft) => parts.map(({ fields }) => String(Reflect.get(fields, 'text') ?? ''));

it.each(drafts)('%s can be built, and all its buttons are large enough to tap', (path, draft) => {
  compilePrefab(path, draft);
  const narrow = [...all(draft)]
    .filter(isButton)
    .filter(({ data: { size = [0, 0], touch = [0, 0], scale = [1, 1] } }) =>
      [0, 1].some((side) => Math.max(size[side] ?? 0, touch[side] ?? 0) * (scale[side] ?? 1) < space.touch),
    );
  expect(narrow.map(({ data }) => data.name)).toEqual([]);
});

it('has no text with a font size below the smallest one', () => {
  const sizesIn = ({ parts }: NodeDraft) => parts.flatMap(({ fields }) => Reflect.get(fields, 'fontSize') ?? []);
  const small = drafts.flatMap(([name, draft]) =>
    [...all(draft)]
      .filter((each) => sizesIn(each).some((size) => size < fontSize.least))
      .map(({ data }) => `${name} ${data.name}`),
  );
  expect(small).toEqual([]);
});

/**
 * Returns the names of texts that are cut off at the left or right edge of a list. `list` contains the positions of these
 * edges, relative to the node `draft`. It is undefined outside of lists.
 */
function cutTexts(draft: NodeDraft, list?: readonly [left: number, right: number]): string[] {
  const { size: [width] = [0], anchor: [anchor] = [0.5] } = draft.data;
  const [left, right] = [-width * anchor, width * (1 - anchor)];
  const fieldOf = (wanted: unknown, field: string) =>
    Reflect.get(draft.parts.find(({ type }) => type === wanted)?.fields ?? {}, field);
  const isCut = list && fieldOf(Label, 'text') !== undefined && (left < list[0] - 1 || right > list[1] + 1);
  const edges = fieldOf(ScrollView, 'vertical') ? ([left, right] as const) : list;
  // These layouts move the texts sideways.
  const isMoved = [LayoutType.Horizontal, LayoutType.Grid].includes(fieldOf(Layout, 'type'));
  const texts = draft.children.flatMap((child) => {
    const { at: [x] = [0], scale: [scale] = [1] } = child.data;
    return cutTexts(child, edges && !isMoved ? [(edges[0] - x) / scale, (edges[1] - x) / scale] : undefined);
  });
  return isCut ? [draft.data.name, ...texts] : texts;
}

it('shows the whole width of the texts in lists', () => {
  const views = drafts.filter(([name]) => !name.startsWith('sample'));
  expect(views.flatMap(([name, draft]) => cutTexts(draft).map((text) => `${name}: ${text}`))).toEqual([]);
});

/** Width of the widest digits on phones, as a fraction of the font size. Mini games use the fonts of the phone. */
const WIDEST_DIGIT = 0.62;
/** A text that is too wide is scaled down to this factor, and then cut off. */
const MIN_SCALE = 0.85;

it('has space for remaining times such as "12天23时" in the fonts of phones', () => {
  const labels = drafts.flatMap(([name, draft]) =>
    [...all(draft)]
      .filter(({ data }) => data.name === 'time_label')
      .map(({ data, parts }) => ({ name, data, fields: parts.find(({ type }) => type === Label)?.fields ?? {} })),
  );
  const limited = labels.filter(({ fields }) => Reflect.get(fields, 'overflow') === Overflow.Shrink);
  const narrow = limited.filter(({ data: { size: [width] = [0] }, fields }) => {
    const neededWidth = (2 + 4 * WIDEST_DIGIT) * Reflect.get(fields, 'fontSize');
    return width < neededWidth * MIN_SCALE;
  });
  expect([limited.length > 0, narrow.map(({ name }) => name)]).toEqual([true, []]);
});

/** Windows that can open before the game has started. Until then, only the first page of the shared atlas is loaded. */
const EARLY_WINDOWS = /-views\/(privacyView|sockettips|logintipsview|loginban|loginnotice)\//;
const COMMON = 'gameassets/common-5/common';

it('shows the buttons of early windows at once, because their pictures are on the first page of the atlas', () => {
  const framesOf = ({ parts, children }: NodeDraft): string[] => [
    ...parts.flatMap(({ type, fields }) => (type === Sprite ? [Reflect.get(fields, 'spriteFrame')?.$asset ?? ''] : [])),
    ...children.flatMap(framesOf),
  ];
  const views = drafts.filter(([name]) => EARLY_WINDOWS.test(name));
  const buttons = views.flatMap(([, draft]) => framesOf(draft)).filter((frame) => /#(btn|round)-/.test(frame));
  const firstFrames = Object.keys(atlases[COMMON]?.frames ?? {}).map((name) => atlasFrame(COMMON, name));
  expect(buttons).toContain(atlasFrame(COMMON, 'btn-green-l'));
  expect(buttons.filter((frame) => !firstFrames.includes(frame))).toEqual([]);
});

/** Prefabs with a button that shows a price, but only opens the window in which the player pays. */
const PRICE_LABELS = ['remote/-bank/banktask/bank_task_view default', 'sample/bankTask default'];

it('uses a PriceButton for everything that costs money', () => {
  const costs = (button: NodeDraft) =>
    /^(buy|pay)/.test(button.data.name ?? '') ||
    [...all(button)].flatMap(textsOn).some((words) => words.includes('￥'));
  const plain = drafts.filter(([, draft]) =>
    [...all(draft)].some((each) => isButton(each) && !isPriceButton(each) && costs(each)),
  );
  expect(plain.map(([name]) => name).sort()).toEqual(PRICE_LABELS);
});

/** Names of pages that may let touches through to the pages below them. */
const OVERLAYS =
  /(tips|window|status_bar|main|tab|tutorial|screen_touch|animation|achieve_task|event_news|firefly_event_anim|card_function)(_view)?( |$)/;
const blocksTouches = (draft: NodeDraft) => {
  const { size = [0, 0], inactive } = draft.data;
  const takes = isButton(draft) || draft.parts.some(({ type }) => type === BlockInput);
  return takes && !inactive && size[0] >= 750 && size[1] >= 1334;
};

it('blocks touches on nodes behind pages without a mask', () => {
  const isPage = ({ parts }: NodeDraft) =>
    parts.some(({ type, fields }) => type === ViewOptions && Reflect.get(fields, 'showMask') === false);
  const pages = drafts.filter(([name, draft]) => isPage(draft) && !OVERLAYS.test(name));
  const open = pages.filter(([, page]) => ![...all(page)].some(blocksTouches));
  expect([pages.length > 0, open.map(([name]) => name)]).toEqual([true, []]);
});

/** The size of a phone's screen, and how much of its top and bottom something else covers. */
interface PhoneScreen {
  readonly width: number;
  readonly height: number;
  readonly top: number;
  readonly bottom: number;
}

const pathOf = (name: string) =>
  name.replace(/^(\S+) (\S+)$/, (_all, file: string, made: string) =>
    made === 'default' ? file : `${dirname(file)}/${made}`,
  );
const templates = new Map(drafts.map(([name, draft]) => [pathOf(name), draft]));

/** Opens all views on a phone. Returns the results of `search`, with the path of the view in front of each. */
async function searchViews(
  { width, height, top, bottom }: PhoneScreen,
  search: (view: Node) => readonly string[],
): Promise<string[]> {
  const stage = new Stage();
  stage.host.screen = { window: { width, height }, pixelRatio: 1, insets: { top, right: 0, bottom, left: 0 } };
  stage.host.events.emit('resize');
  const { visibleSize } = engine.screen;
  const phone = new Node('phone');
  phone.size = visibleSize;
  phone.position = { x: visibleSize.width / 2, y: visibleSize.height / 2 };
  engine.root.addChild(phone);

  const known = new Set<string>();
  /** Registers the prefabs that a prefab uses, then the prefab itself. */
  const make = (path: string): void => {
    const draft = templates.get(path);
    if (!draft || known.has(path)) return;
    known.add(path);
    for (const { kind, $asset } of compilePrefab(path, draft).assets) if (kind === 'prefab') make($asset);
    stage.prefab(path, draft);
  };
  const views = [...templates].filter(
    ([path, { parts }]) => !path.startsWith('sample') && parts.some(({ type }) => type === ViewOptions),
  );
  expect(views.length).toBeGreaterThan(300);
  const found: string[] = [];
  for (const [path] of views) {
    make(path);
    const template = await stage.entry.getManager(AssetsManager)?.loadPrefabAsync(path);
    if (!template) continue;
    const view = instantiate(template);
    phone.addChild(view);
    await stage.frames(3, POP_IN_SECONDS);
    found.push(...search(view).map((each) => `${path} ${each}`));
    view.destroy();
  }
  return found;
}

/** Seconds until the titles of windows have their full size. */
const POP_IN_SECONDS = 0.4;

const isVisible = ({ activeInHierarchy }: Node) => activeInHierarchy;
const textsIn = (view: Node) =>
  view
    .getComponentsInChildren(Label)
    .flatMap(({ node, text }) => (text ? [node] : []))
    .filter(isVisible);
const buttonsIn = (view: Node) =>
  view
    .getComponentsInChildren(Button)
    .map(({ node }) => node)
    .filter(isVisible);

/** Phones with a notch, or with the menu button of a mini game. */
const LOW_PHONE: PhoneScreen = { width: 375, height: 667, top: 58, bottom: 0 };
const PHONES: readonly (readonly [string, PhoneScreen])[] = [
  ['a long phone', { width: 430, height: 932, top: 94, bottom: 34 }],
  ['a low phone', LOW_PHONE],
  ['a small phone', { width: 360, height: 640, top: 58, bottom: 0 }],
];
/** How far texts and buttons may reach above the safe area, in design units. */
const TRANSPARENT_BORDER = 4;

it.each(PHONES)(
  'keeps texts and buttons below a notch and the menu button of a mini game on %s',
  async (_name, phone) => {
    const isHidden = (each: Node): boolean => {
      const { safeArea, visibleSize } = engine.screen;
      const { y, top } = each.worldBounds;
      return top > safeArea.top + TRANSPARENT_BORDER && y < visibleSize.height && top - y < visibleSize.height / 2;
    };
    const hidden = await searchViews(phone, (view) =>
      [...textsIn(view), ...buttonsIn(view)].filter(isHidden).map(({ name }) => name),
    );
    expect(hidden).toEqual([]);
  },
);

/** Widest overlap of two nodes that does not hide anything, in design units. */
const MAX_OVERLAP = 12;

/** Returns the texts that overlap with a button. Texts on a button, and buttons that fill the screen, are left out. */
const findOverlaps = (view: Node): string[] =>
  buttonsIn(view).flatMap((button) => {
    const area = button.worldBounds;
    if (area.height > engine.screen.visibleSize.height / 2) return [];
    return textsIn(view).flatMap((text) => {
      const { x, y, right, top } = text.worldBounds;
      const width = Math.min(right, area.right) - Math.max(x, area.x);
      const height = Math.min(top, area.top) - Math.max(y, area.y);
      const isOverlapping = Math.min(width, height) > MAX_OVERLAP && !button.isAncestorOf(text);
      return isOverlapping ? [`${text.name} overlaps with ${button.name}`] : [];
    });
  });

it('moves no text to a button if the menu button of a mini game takes space from a low phone', async () => {
  const usual = await searchViews({ ...LOW_PHONE, top: 0 }, findOverlaps);
  const low = await searchViews(LOW_PHONE, findOverlaps);
  expect(low.filter((each) => !usual.includes(each))).toEqual([]);
});
