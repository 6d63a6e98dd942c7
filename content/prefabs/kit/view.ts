import { Widget } from '#engine/components/Widget';
import { type ComponentDraft, type NodeDraft, node, part } from '#engine/prefab/builder';
import { ViewAnimation } from '#framework/constants/FrameworkDefine';
import { dimOpacity, space } from '#framework/constants/style';
import { AssetHolder } from '#framework/views/AssetHolder';
import { LifeCycleListener } from '#framework/views/LifeCycleListener';
import { NodeHolder } from '#framework/views/NodeHolder';
import { ViewOptions } from '#framework/views/ViewOptions';
import { CentredWidget } from '#framework/widgets/CentredWidget';
import { type ButtonColor, button, closeButton } from './buttons';
import { panel, ribbon } from './panels';

type Fields<C extends Parameters<typeof part>[0]> = Parameters<typeof part<InstanceType<C>>>[1];

export interface ViewSettings {
  readonly options?: Fields<typeof ViewOptions>;
  /** Assets that code finds by name. */
  readonly assets?: Fields<typeof AssetHolder>;
  /** Class name for `getRef()`, without "Ref" at the end. */
  readonly reference?: string;
  readonly parts?: readonly ComponentDraft[];
}

/** Returns `drafts` and all nodes below them, but only the first node of each name. */
export function named(drafts: readonly NodeDraft[]): readonly NodeDraft[] {
  const found = new Map<string, NodeDraft>();
  const visit = (draft: NodeDraft): void => {
    if (!found.has(draft.data.name)) found.set(draft.data.name, draft);
    draft.children.forEach(visit);
  };
  drafts.forEach(visit);
  return [...found.values()];
}

/**
 * Returns the components for the root node of a window, a page, or a part of a page. One of these components lets code
 * find the nodes below the root by name.
 */
export function viewParts(children: readonly NodeDraft[], settings: ViewSettings = {}): readonly ComponentDraft[] {
  const { options, assets, reference, parts = [] } = settings;
  return [
    part(ViewOptions, { maskOpacity: dimOpacity.popup, ...options }),
    part(NodeHolder, { nodes: named(children), ...(reference && { referenceClassName: reference }) }),
    ...(assets ? [part(AssetHolder, assets)] : []),
    part(LifeCycleListener),
    ...parts,
  ];
}

/** A page or window that fills the screen. */
export const screen = (name: string, settings: ViewSettings, children: readonly NodeDraft[]): NodeDraft =>
  node(
    name,
    { size: [750, 1334] },
    [...viewParts(children, settings), part(Widget, { left: 0, right: 0, top: 0, bottom: 0 })],
    children,
  );

export interface DialogOptions extends ViewSettings {
  readonly title: string;
  readonly height: number;
  /** Width of the panel, 630 by default. */
  readonly width?: number;
  /** The large button at the bottom. */
  readonly button?: { readonly name: string; readonly label: string; readonly color?: ButtonColor };
  readonly closes?: boolean;
  /** Width of the ribbon. By default, 420 for titles of up to three characters, and 480 for longer ones. */
  readonly ribbonWidth?: number;
  /** Name of the title's node, if code uses the name "title" for another node. */
  readonly ribbonName?: string;
  /** Nodes behind the panel. */
  readonly behind?: readonly NodeDraft[];
  /** Keeps space for the status bar above the window. The window's code must show the status bar there. */
  readonly hasStatusBar?: boolean;
}

/** Distance from the upper edge of a panel to the upper edge of the ribbon on it. */
export const RIBBON_OVERHANG = 64;
/** Height of the status bar, measured from the upper edge of the safe area. */
export const STATUS_BAR_HEIGHT = 77;

/**
 * A window: a panel with a title on a ribbon, and optionally a close button and a large button. `children` are
 * positioned from the middle of the panel; use `within(width, height)` to measure from its upper left corner.
 */
export function dialog(name: string, options: DialogOptions, children: readonly NodeDraft[]): NodeDraft {
  const { title, height, width = space.popup, button: main, closes = true, behind = [], ...rest } = options;
  const { ribbonWidth, ribbonName = 'title', hasStatusBar = false, ...settings } = rest;
  const size = [width, height] as const;
  const all = [
    ...behind,
    panel('panel', { size }),
    ribbon(ribbonName, title, { at: [0, height / 2 + 5], ...(ribbonWidth && { width: ribbonWidth }) }),
    ...children,
    ...(main
      ? [
          button(main.name, main.label, {
            size: 'L',
            width: 360,
            color: main.color ?? 'green',
            at: [0, 120 - height / 2],
          }),
        ]
      : []),
    ...(closes ? [closeButton({ at: [width / 2 - 26, height / 2 - 23] })] : []),
  ];
  return node(
    name,
    { size },
    [
      ...viewParts(all, { ...settings, options: { viewAnimation: ViewAnimation.Pop, ...settings.options } }),
      part(CentredWidget, { minTop: RIBBON_OVERHANG + (hasStatusBar ? STATUS_BAR_HEIGHT : 0) }),
    ],
    all,
  );
}

/** A panel at the lower edge of the screen. */
export function sheet(name: string, options: DialogOptions, children: readonly NodeDraft[]): NodeDraft {
  const { title, height, width = 790, closes = true, button: _none, ...settings } = options;
  const size = [width, height + 60] as const;
  const paper = panel('panel', { size, at: [0, -30] });
  const all = [
    paper,
    ribbon('title', title, { at: [0, height / 2 + 5] }),
    ...children,
    ...(closes ? [closeButton({ at: [333, height / 2 - 18] })] : []),
  ];
  return node(
    name,
    { size: [750, height] },
    [...viewParts(all, settings), part(Widget, { horizontalCenter: 0, bottom: 0 })],
    all,
  );
}
