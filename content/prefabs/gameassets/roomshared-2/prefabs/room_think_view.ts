import { node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { NodeHolder } from '#framework/views/NodeHolder';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { QXButton } from '#framework/widgets/QXButton';
import { picture, sprite } from '../../../kit/picture';
import { text, type } from '../../../kit/text';

const size = [300, 84] as const;

const paper = node('think_bg', { size }, [sprite('bubble', { size })], [picture('tail', 'tail', { at: [-70, -40] })]);
const content = text('content', '', { ...type.body, color: color.ink9, at: [0, 3], width: 260 }, [part(i18nLabel)]);
const container = node('container', { size, active: false }, [], [paper, content]);
const tap = node('click_btn', { size: [120, 120] }, [part(QXButton, { scaleR: 1 })]);

/** The speech bubble of a part of the room, such as a character. It appears when the player taps this part. */
export default node(
  'room_think_view',
  {},
  [part(NodeHolder, { nodes: [tap, container, paper, content] })],
  [tap, container],
);
