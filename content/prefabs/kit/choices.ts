import { componentOf, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { SelectGroup } from '#framework/widgets/SelectGroup';
import { SelectNode } from '#framework/widgets/SelectNode';
import { Switch } from '#framework/widgets/Switch';
import { press, touch } from './buttons';
import { type Frame, frame, sprite } from './picture';
import { spread } from './place';
import { text, type } from './text';

const switchNode = (name: string, on: Frame, off: Frame, place: NodeProps): NodeDraft =>
  node(name, { ...touch, ...place }, [sprite(off), press(), part(Switch, { on: frame(on), off: frame(off) })]);

/** An on/off switch. Code reads and writes `switchOn` of its Switch component. */
export const onOff = (name: string, place: NodeProps = {}): NodeDraft =>
  switchNode(name, 'switch-on', 'switch-off', place);

/** A check box. Code can set `switchOn` of its Switch component. */
export const tickBox = (name: string, place: NodeProps = {}): NodeDraft => switchNode(name, 'box-on', 'box-off', place);

export interface TabsOptions extends Omit<NodeProps, 'size'> {
  /** Width of one tab, 168 by default. */
  readonly width?: number;
  readonly selected?: number;
}

/** A row of tabs, with a SelectGroup component. */
export function tabs(name: string, labels: readonly string[], options: TabsOptions = {}): NodeDraft {
  const { width = 168, selected = 0, ...place } = options;
  const size = [width, 76] as const;
  const members = spread(labels.length, width, -4).map((x, i) => {
    const side = (chosen: boolean) =>
      node(
        chosen ? 'selected' : 'unselected',
        { size, active: chosen === (i === selected) },
        [sprite(chosen ? 'tab-on' : 'tab-off', { size })],
        [
          text('label', labels[i] ?? '', {
            ...type.name,
            color: chosen ? color.coral7 : color.wood9,
            at: [0, chosen ? -4 : -8],
            width: width - 36,
          }),
        ],
      );
    const [on, off] = [side(true), side(false)];
    return node(
      `tab_${i + 1}`,
      { ...touch, at: [x, 0], size },
      [press(), part(SelectNode, { mSelected: on, mUnSelected: off, mIsSelected: i === selected })],
      [off, on],
    );
  });
  return node(
    name,
    { ...place, size: [labels.length * (width - 4) + 4, 76] },
    [
      part(SelectGroup, {
        mSelectNodes: members.map((member) => componentOf(member, SelectNode)),
        mSelectedIndex: selected,
      }),
    ],
    members,
  );
}
