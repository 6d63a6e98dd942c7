import { atlasFrame } from '#engine/assets/formats';
import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { Opacity } from '#engine/components/Opacity';
import { SafeArea } from '#engine/components/SafeArea';
import { ScrollView } from '#engine/components/ScrollView';
import { StencilMask } from '#engine/components/StencilMask';
import { AlignMode, Widget } from '#engine/components/Widget';
import { asset, type ComponentDraft, NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { artOf } from './art';
import { picture } from './picture';

export const cardArt = artOf('remote/-card/face/card_screen');

export const prefabsOf = (folder: string, names: readonly string[]) =>
  names.map((name) => asset('prefab', `${folder}/${name}`));

/** Keeps `children` away from notches. Backgrounds belong outside of this node, so that they fill the whole screen. */
export const inSafeArea = (children: readonly NodeDraft[]): NodeDraft =>
  node('safe_area', { size: [750, 1334] }, [part(SafeArea)], children);

/** Nodes that keep their distance to the upper edge of the parent. Their origin is the middle of this edge. */
export const atTop = (name: string, children: readonly NodeDraft[]): NodeDraft =>
  node(name, { at: [0, 667], size: [750, 0] }, [part(Widget, { top: 0, horizontalCenter: 0 })], children);
export const atBottom = (name: string, children: readonly NodeDraft[]): NodeDraft =>
  node(name, { at: [0, -667], size: [750, 0] }, [part(Widget, { bottom: 0, horizontalCenter: 0 })], children);

export interface TallOptions {
  readonly width: number;
  /** Distance from the upper edge of the parent to the list. */
  readonly top: number;
  readonly bottom: number;
  /** Fixed height of a list inside of `atBottom`. By default, the height follows from the screen. */
  readonly height?: number;
  readonly names?: { readonly view?: string; readonly content?: string };
  /** Additional components for the node with the ScrollView. */
  readonly parts?: readonly ComponentDraft[];
  readonly contentParts?: readonly ComponentDraft[];
  /** Distance between rows. If it is undefined, the list does not position its rows. */
  readonly gap?: number;
  readonly active?: boolean;
}

/** A vertical list. By default, it fills the space between `top` and `bottom`. */
export function tallList(name: string, options: TallOptions, shown: readonly NodeDraft[] = []): NodeDraft {
  const { width, top, bottom, height, names = {}, parts = [], contentParts = [], gap, active = true } = options;
  const size = [width, height ?? 1334 - top - bottom] as const;
  const hanging = { size, anchor: [0.5, 1] } as const;
  const rows =
    gap === undefined
      ? []
      : [part(Layout, { type: LayoutType.Vertical, resizeMode: ResizeMode.Container, spacingY: gap })];
  const content = node(names.content ?? 'content', hanging, [...rows, ...contentParts], shown);
  return node(
    name,
    { ...hanging, at: [0, height === undefined ? 667 - top : bottom + height], active },
    [
      part(ScrollView, { content, horizontal: false, vertical: true }),
      ...(height === undefined ? [part(Widget, { top, bottom, horizontalCenter: 0 })] : []),
      ...parts,
    ],
    [
      node(
        names.view ?? 'view',
        hanging,
        [part(StencilMask), part(Widget, { top: 0, bottom: 0, left: 0, right: 0, mode: AlignMode.Always })],
        [content],
      ),
    ],
  );
}

/** A paper background that begins at `top` and ends below the screen. */
export const tallPaper = (name: string, top: number, width = 738): NodeDraft =>
  node(name, { size: [width, 1534 - top], anchor: [0.5, 1], at: [0, 667 - top] }, [
    ...picture('', 'card', { size: [width, 100] }).parts,
    part(Widget, { top, bottom: -200, horizontalCenter: 0 }),
  ]);

/** Returns a copy of the draft with an Opacity component, so that code can fade it. */
export const fadable = (made: NodeDraft, opacity = 255): NodeDraft =>
  new NodeDraft(made.data, [...made.parts, part(Opacity, { opacity })], made.children);

/** Returns a copy of the draft with another position, size or scale. */
export const withPlace = (made: NodeDraft, place: NodeProps): NodeDraft => {
  const { active: _active, scale: _scale, ...rest } = place;
  const both = typeof place.scale === 'number' ? ([place.scale, place.scale] as const) : place.scale;
  return new NodeDraft({ ...made.data, ...rest, ...(both && { scale: both }) }, made.parts, made.children);
};

/** A row of letters. Each letter has its own opacity, so that they can fade in one after another. */
export const letters = (name: string, place: NodeProps, made: readonly NodeDraft[], gap = 2): NodeDraft =>
  node(
    name,
    place,
    [part(Layout, { type: LayoutType.Horizontal, resizeMode: ResizeMode.Container, spacingX: gap })],
    made.map((each) => fadable(each)),
  );

const item = (name: string) =>
  asset('spriteFrame', atlasFrame('remote/-merge/other/icon_merge_items', `card/item_card_${name}`));
/** Pictures of the card boxes on the merge board. */
export const cardBox = { main: item('1f9e7'), season: item('1f48c'), small: item('1f4e8') } as const;
