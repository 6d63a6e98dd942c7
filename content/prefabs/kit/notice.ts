import type { ComponentDraft, NodeDraft } from '#engine/prefab/builder';
import { button } from './buttons';
import { type Frame, icon } from './picture';
import { within } from './place';
import { text, type } from './text';

/**
 * Height of a small window with a character, a message of three lines, and a button. Code adapts the height to the
 * content.
 */
export const NOTICE_HEIGHT = 552;
const at = within(630, NOTICE_HEIGHT);

export interface NoticeNames {
  readonly hint?: string;
  readonly uid?: string;
  readonly button?: readonly [name: string, label: string, labelName?: string];
}

export const notice = (
  head: Frame,
  names: NoticeNames,
  uidParts: readonly ComponentDraft[] = [],
): readonly NodeDraft[] => {
  const { hint = 'hint', uid = 'uid', button: [name, label, labelName = 'label'] = [] } = names;
  return [
    icon('guest', 120, { at: at(315, 136) }, head),
    text(hint, '', { ...type.heading, size: 28, at: at(315, 208), width: 520, wraps: true }),
    ...(name ? [button(name, label ?? '', { size: 'L', width: 360, at: at(315, 404), labelName })] : []),
    text(uid, '', { ...type.hint, at: at(315, 478), touch: [300, 88] }, uidParts),
  ];
};
