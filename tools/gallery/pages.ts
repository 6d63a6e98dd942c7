/*
 * Builds the pages of the gallery as drafts: lists of links, and grids of items, atlas frames,
 * animations and sounds. `pageOf` picks the page by the first part of the address and hands on the
 * rest as an id. Without an id, the pages for atlases and figures are lists whose rows link to the
 * same page with an id. Drafts are laid out before any node exists, so work on real nodes is left
 * to `ready` and `taps`, which the caller connects to the created sheet.
 */
import { tile } from '#content/prefabs/kit/board';
import { button, press } from '#content/prefabs/kit/buttons';
import { card } from '#content/prefabs/kit/panels';
import { picture } from '#content/prefabs/kit/picture';
import { text, type } from '#content/prefabs/kit/text';
import type { AssetKind } from '#engine/assets/Asset';
import { atlasFrame } from '#engine/assets/formats';
import { AudioSource } from '#engine/components/AudioSource';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import type { GalleryContent } from './GalleryContent';

/** Content of one page, for a width of 750 design units. Positions are relative to its top left corner. */
export interface Page {
  /**
   * Height that all children need. The caller enlarges it if the window is higher.
   */
  readonly height: number;
  readonly children: readonly NodeDraft[];
  /**
   * Functions to call when a node is tapped, by the name of the node. For other nodes, a tap opens the page with the
   * node's name if this name starts with "#".
   */
  readonly taps?: { readonly [name: string]: (node: Node) => void };
  /**
   * Called with the content node once it is on the stage. Sets loaded assets that the drafts do
   * not contain.
   */
  readonly ready?: (sheet: Node) => void;
}

const ITEMS = 'remote/-merge/init/icon_merge_items';
/**
 * Extra space above the first and below the last line of items, so it counts twice in the page
 * height.
 */
const SIDES = 24;

/**
 * Rows are 88 units apart and 80 high, which leaves gaps of 8. The row with index 2 is at y = -60
 * - 176 = -236.
 */
const row = (target: string, label: string, index: number): NodeDraft => {
  const made = card(target, { at: [375, -60 - index * 88], size: [702, 80] }, [
    text('label', label, { ...type.name, size: 24, align: 'left', at: [-320, 3], width: 640 }),
  ]);
  // Adds the press behaviour to the card's own parts. The node's name is the link, which is what
  // makes the row open its page.
  return node(target, made.data, [...made.parts, press()], made.children);
};

const list = (rows: readonly (readonly [target: string, label: string])[]): Page => ({
  height: rows.length * 88 + 40,
  children: rows.map(([target, label], i) => row(target, label, i)),
});

/**
 * Keeps the last three parts of a path: "a/b/c/d" becomes "b/c/d".
 */
const shortened = (path: string) => path.split('/').slice(-3).join('/');

/** Returns all assets of a kind, with an id for the URL. */
async function paths(shelf: GalleryContent, kind: AssetKind) {
  // The bundle is part of the id, because `frames` and `figures` must load the asset again from
  // the id alone.
  return (await shelf.list(kind)).map(({ bundle, path }) => ({ bundle, path, id: `${bundle.name}:${path}` }));
}

async function items(shelf: GalleryContent): Promise<Page> {
  // Sorted, so that the order does not depend on the atlas.
  const names = [...(await shelf.load('spriteAtlas', ITEMS)).frameNames].sort();
  return {
    height: Math.ceil(names.length / 7) * 124 + SIDES * 2,
    children: names.map((name, i) => {
      const [column, line] = [i % 7, Math.floor(i / 7)];
      const at = [75 + column * 100, -60 - SIDES - line * 124] as const;
      const item = node('item', { at: [0, 2] }, [
        part(Sprite, { sizeMode: SpriteSize.Raw, spriteFrame: asset('spriteFrame', atlasFrame(ITEMS, name)) }),
      ]);
      // The sum of column and line alternates between even and odd, which gives a checkerboard.
      // Only the data and parts of the tile are used, with the item and label as children.
      const cell = tile('cell', (column + line) % 2 === 0, { at });
      const label = text('name', name.replace(/^.*item_/, ''), { ...type.least, size: 13, at: [0, -58], width: 98 });
      return node('cell', cell.data, cell.parts, [item, label]);
    }),
  };
}

async function frames(shelf: GalleryContent, id: string): Promise<Page> {
  // Each row links back to this page, now with the id of one atlas.
  if (!id) return list((await paths(shelf, 'spriteAtlas')).map((each) => [`#frames/${each.id}`, each.id]));
  const [bundle = '', path = ''] = id.split(':');
  const atlas = await (await shelf.bundle(bundle)).load(path, 'spriteAtlas');
  const names = [...atlas.frameNames].sort();
  const cells = names.map((name, i) => {
    const frame = atlas.getSpriteFrame(name);
    // Shrinks large frames to 120 units but never enlarges small ones: 240 x 60 gets the scale
    // 0.5, and 60 x 40 keeps 1.
    const scale = Math.min(1, 120 / Math.max(frame?.width ?? 1, frame?.height ?? 1));
    return node(
      'cell',
      { at: [80 + (i % 5) * 147, -90 - Math.floor(i / 5) * 172], size: [140, 164] },
      [],
      [
        picture('ground', 'white', { size: [140, 164] }, { tint: color.mint3 }),
        node(`frame ${name}`, { at: [0, 14], scale }, [part(Sprite, { sizeMode: SpriteSize.Raw })]),
        text('name', name, { ...type.least, size: 15, at: [0, -68], width: 136 }),
      ],
    );
  });
  // Five frames per line, so 11 frames need three lines and a height of 536.
  return {
    height: Math.ceil(names.length / 5) * 172 + 20,
    children: cells,
    // The sprites are created without a picture and get their frames here from the loaded atlas.
    // They are found by the node names given above.
    ready: (sheet) => {
      for (const name of names) {
        const sprite = sheet.find(`frame ${name}`)?.getComponent(Sprite);
        if (sprite) sprite.spriteFrame = atlas.getSpriteFrame(name);
      }
    },
  };
}

/**
 * An id has the form "bundle:path", optionally with "@" and the name of the animation to start
 * with.
 */
async function figures(shelf: GalleryContent, id: string): Promise<Page> {
  if (!id) return list((await paths(shelf, 'spine')).map((each) => [`#figures/${each.id}`, each.id]));
  const [bundle = '', rest = ''] = id.split(':');
  const [path = '', wanted] = rest.split('@');
  const data = await (await shelf.bundle(bundle)).load(path, 'spine');
  const names = [...data.animations.keys()];
  // Looks the skeleton up at the time of use, because the node does not exist yet while the page
  // is built.
  const figure = (sheet: Node) => sheet.find('figure')?.getComponent(Skeleton);
  // The buttons start at y = -900, three per line. Four animations need two lines, so the height
  // is 920 + 144 = 1064.
  return {
    height: 920 + Math.ceil(names.length / 3) * 72,
    children: [
      text('title', shortened(path), { ...type.heading, at: [375, -40], width: 700 }),
      node('figure', { at: [375, -720] }, [part(Skeleton)]),
      ...names.map((name, i) =>
        button(`play ${name}`, name, {
          color: 'blue',
          size: 'S',
          width: 230,
          at: [137 + (i % 3) * 238, -900 - Math.floor(i / 3) * 72],
        }),
      ),
    ],
    taps: Object.fromEntries(
      names.map((name) => [
        `play ${name}`,
        (tapped: Node) => tapped.parent && figure(tapped.parent)?.setAnimation(name, true),
      ]),
    ),
    ready: (sheet) => {
      const skeleton = figure(sheet);
      if (!skeleton) return;
      // The data must be set before an animation can be chosen from it.
      skeleton.data = data;
      // An animation in the address comes before the first one of the data.
      const first = wanted ?? names[0];
      if (first) skeleton.setAnimation(first, true);
    },
  };
}

/**
 * The buttons show only the file name but are named by the full id, so equal file names in
 * different folders keep their own taps.
 */
async function sounds(shelf: GalleryContent): Promise<Page> {
  const clips = await paths(shelf, 'audio');
  return {
    height: Math.ceil(clips.length / 3) * 72 + 60,
    children: clips.map(({ id, path }, i) =>
      button(id, path.split('/').at(-1) ?? path, {
        color: 'blue',
        size: 'S',
        width: 230,
        at: [137 + (i % 3) * 238, -60 - Math.floor(i / 3) * 72],
      }),
    ),
    taps: Object.fromEntries(
      clips.map(({ id, path, bundle }) => [
        id,
        async (tapped: Node) => {
          // Each button keeps its own source. Another tap restarts its sound, while sounds of
          // other buttons can go on.
          const source = tapped.getComponent(AudioSource) ?? tapped.addComponent(AudioSource);
          source.clip = await bundle.load(path, 'audio');
          source.stop();
          source.play();
        },
      ]),
    ),
  };
}

async function prefabs(shelf: GalleryContent): Promise<Page> {
  // `Promise.all` keeps the order of the sorted modules, whichever is loaded first.
  const made = (await Promise.all(shelf.builders.map((file) => shelf.made(file)))).flat();
  return list(made.map((path) => [`#prefab/${path}`, path]));
}

/**
 * The links to "kit" and "prefab" have no case in `pageOf`, because the gallery handles these
 * names before it asks for a page.
 */
const home = list([
  ['#kit', 'Parts'],
  ['#kit/second', 'More parts'],
  ['#prefab/sample/congratulations', 'A finished pop-up'],
  ['#prefabs', 'Prefabs'],
  ['#items', 'Items'],
  ['#frames', 'Atlases'],
  ['#figures', 'Figures'],
  ['#sounds', 'Sounds'],
]);

/**
 * Returns a page of the gallery. `name` and `rest` are the parts of the text after "#" in the URL, split at each "/".
 */
export async function pageOf(shelf: GalleryContent, [name, ...rest]: readonly string[]): Promise<Page> {
  // Paths of assets contain slashes themselves, so the split parts are joined again.
  const id = rest.join('/');
  switch (name) {
    // A URL without a hash gives an empty address, and splitting it gives one empty part.
    case '':
      return home;
    case 'items':
      return items(shelf);
    case 'frames':
      return frames(shelf, id);
    case 'figures':
      return figures(shelf, id);
    case 'sounds':
      return sounds(shelf);
    case 'prefabs':
      return prefabs(shelf);
    default:
      throw new Error(`There is no page "#${name}".`);
  }
}
