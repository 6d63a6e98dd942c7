import { Widget } from '#engine/components/Widget';
import { type ComponentDraft, type NodeDraft, node, part } from '#engine/prefab/builder';
import { ViewAnimation } from '#framework/FrameworkDefine';
import { dimOpacity, space } from '#framework/style';
import { AssetHolder } from '#framework/views/AssetHolder';
import { LifeCycleListener } from '#framework/views/LifeCycleListener';
import { NodeHolder } from '#framework/views/NodeHolder';
import { ViewOptions } from '#framework/views/ViewOptions';
import { type ButtonColor, button, closeButton } from './buttons';
import { panel, ribbon } from './panels';

type Fields<C extends Parameters<typeof part>[0]> = Parameters<typeof part<InstanceType<C>>>[1];

export interface ViewSettings {
  readonly options?: Fields<typeof ViewOptions>;
  /** What code asks for by name. */
  readonly assets?: Fields<typeof AssetHolder>;
  /** A registered class whose fields the named nodes become. */
  readonly reference?: string;
  readonly parts?: readonly ComponentDraft[];
}

/** The nodes that code may look up: the first of each name. */
export function named(drafts: readonly NodeDraft[]): readonly NodeDraft[] {
  const found = new Map<string, NodeDraft>();
  const visit = (draft: NodeDraft): void => {
    if (!found.has(draft.data.name)) found.set(draft.data.name, draft);
    draft.children.forEach(visit);
  };
  drafts.forEach(visit);
  return [...found.values()];
}

/** What the root of every view carries; all nodes below it can be looked up by name. */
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

/** A view that fills the screen. */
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
  /** 630, or 702 for grids. */
  readonly width?: number;
  /** The one large button: the next step. */
  readonly button?: { readonly name: string; readonly label: string; readonly color?: ButtonColor };
  readonly closes?: boolean;
  /** For titles that code writes: 420 holds three letters, 480 eight. */
  readonly ribbonWidth?: number;
  /** Where code knows something else as "title". */
  readonly ribbonName?: string;
  /** What shines behind the panel. */
  readonly behind?: readonly NodeDraft[];
}

/**
 * A pop-up: panel, ribbon, close button, one large button, and what it holds, placed from the panel's middle
 * (`within(630, height)` measures from its left top).
 */
export function dialog(name: string, options: DialogOptions, children: readonly NodeDraft[]): NodeDraft {
  const { title, height, width = space.popup, button: main, closes = true, behind = [], ...rest } = options;
  const { ribbonWidth, ribbonName = 'title', ...settings } = rest;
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
      part(Widget, { horizontalCenter: 0, verticalCenter: 0 }),
    ],
    all,
  );
}

/** A sheet that rises from below over a room: wider than the screen, its foot below the edge. */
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
