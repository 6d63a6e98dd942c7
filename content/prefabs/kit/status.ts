import { type NodeDraft, type NodeProps, node } from '#engine/prefab/builder';
import { color, fontSize, space } from '#framework/constants/style';
import { press } from './buttons';
import { type Frame, icon, inline, picture, sprite } from './picture';
import { text, type } from './text';

/** The player's level, in a ring that shows the experience points. */
export const levelBadge = (name: string, level: string, place: NodeProps = {}): NodeDraft =>
  node(
    name,
    { touch: [space.touch, space.touch], ...place, size: [84, 90] },
    [sprite('level'), press()],
    [
      picture('ring', 'level-ring', { at: [0, 3] }, { filled: 0.65 }),
      text('level_label', level, { ...type.number, on: 'blue', size: 30, at: [0, 3] }),
    ],
  );

export interface PillOptions extends Omit<NodeProps, 'size'> {
  readonly width?: number;
  readonly icon: Frame;
  readonly iconName?: string;
  readonly amount: string;
  readonly amountName?: string;
  /** Text in smaller digits after the amount, such as "/100". */
  readonly limit?: string;
  /** True to add a green plus and to make the whole value a button. */
  readonly plus?: boolean;
}

/** A value of the status bar, such as energy: its icon and amount, and optionally a limit and a plus. */
export function statusPill(name: string, options: PillOptions): NodeDraft {
  const { width = 160, icon: shown, iconName = 'icon', amount, amountName = 'amount', limit, plus, ...place } = options;
  const where: NodeProps = { touch: [width + 24, space.touch], ...place, size: [width, 56] };
  const number = text(amountName, amount, { ...type.number, live: true });
  const rest =
    limit === undefined
      ? []
      : [text('limit', limit, { ...type.number, size: fontSize.least, color: color.ink5, live: true })];
  return node(
    name,
    where,
    [sprite('pill', where), ...(plus ? [press()] : [])],
    [
      icon(iconName, 60, { at: [14 - width / 2, 2] }, shown),
      inline('content', 0, { at: [plus ? 8 : 18, 2] }, [number, ...rest], width - (plus ? 74 : 60)),
      ...(plus ? [picture('plus', 'plus', { at: [width / 2 - 10, 1] })] : []),
    ],
  );
}
