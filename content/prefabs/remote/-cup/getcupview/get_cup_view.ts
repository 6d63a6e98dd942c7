import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { NodeDraft, node, part } from '#engine/prefab/builder';
import { ViewAnimation, ViewLayer } from '#framework/constants/FrameworkDefine';
import { press } from '../../../kit/buttons';
import { tapHint } from '../../../kit/marks';
import { sprite } from '../../../kit/picture';
import { actor } from '../../../kit/stage';
import { screen } from '../../../kit/view';

const SPINES = 'remote/-cup/getcupview/spine';
const FULL_SCREEN_SIZE = [2400, 2800] as const;
const title = actor('title', `${SPINES}/title`, { at: [0, 380] });

/** The window for a won trophy. Code sets the trophy's animation. A tap moves the trophy into the cabinet. */
export default screen(
  'get_cup_view',
  {
    options: {
      maskOpacity: 0,
      hideWhenClickMask: false,
      viewLayer: ViewLayer.Top,
      viewAnimation: ViewAnimation.Default,
      destroyWhenClose: true,
    },
  },
  [
    node('bg_mask', { size: FULL_SCREEN_SIZE }, [
      sprite('white', { size: FULL_SCREEN_SIZE }, { tint: 0x1b1034 }),
      part(Opacity, { opacity: 0 }),
    ]),
    actor('bg_light', `${SPINES}/light`, { plays: 'an', at: [0, 60], active: false }),
    actor('yanhua', `${SPINES}/fireworks`, { active: false }),
    node('trophy', { at: [0, -110] }, [part(Skeleton)]),
    // The characters are children of the title, so that both are hidden together before the trophy moves.
    new NodeDraft(title.data, title.parts, [
      actor('left_friend', 'remote/tasknpcspine-j/NPC5', { plays: 'NormalIdle3', at: [-232, -722], scale: 1.1 }),
      actor('right_friend', 'remote/tasknpcspine-j/NPC3', { plays: 'NormalIdle3', at: [232, -722], scale: 1.1 }),
    ]),
    node('all_mask', { size: FULL_SCREEN_SIZE, active: false }, [press()], [tapHint('放进奖杯柜', [0, -430])]),
  ],
);
