import { node } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { clip, clipPlayer, fade, faded, move, swarm } from '../../../../../kit/clips';

const colours = [0x7cc9ff, color.gold3, 0xff9c88, 0xa6e668];
const near = swarm('near', { picture: 'paper', count: 8, to: 62, tints: colours, time: 0.8, fall: 26, turn: 200 });
const far = swarm('far', {
  picture: 'paper',
  count: 12,
  to: 104,
  tints: colours,
  at: 0.08,
  time: 1,
  fall: 44,
  turn: 280,
});
const light = (size: number) => [
  move('glow', 'scale', [0, 0.4, 'quadOut'], [0.25, size]),
  fade('glow', [0, 230, 'quadIn'], [0.6, 0]),
];

/** Shown when an extra item appears on the board. The clip "extra_born_blast" has more confetti. */
export default node(
  'game_board_extra_botn_anim',
  {},
  [
    clipPlayer([
      clip('extra_born', 0.9, [...light(1.4), ...near.tracks]),
      clip('extra_born_blast', 1.2, [...light(2), ...near.tracks, ...far.tracks]),
    ]),
  ],
  [faded('glow', 'glow', {}, color.gold3), ...near.nodes, ...far.nodes],
);
