import { BlockInput } from '#engine/components/BlockInput';
import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { Widget } from '#engine/components/Widget';
import { asset, node, part } from '#engine/prefab/builder';
import { artOf } from '../../../../kit/art';
import { cat, fishIcon } from '../../../../kit/hungryCat';
import { tapHint } from '../../../../kit/marks';
import { picture } from '../../../../kit/picture';
import { text, type } from '../../../../kit/text';
import { screen } from '../../../../kit/view';

const art = artOf('remote/-pet/event/textures/event');
const pass = artOf('remote/-passCard/trail/textures/pass');
const score = { ...type.number, size: 56, on: 'gold' } as const;

/** A van with fish drives past. The player taps it to get fish. */
export default screen(
  'pet_event_view',
  {
    options: { hideWhenClickMask: false, destroyWhenClose: true, maskOpacity: 120 },
    assets: { atlas: [art.atlas] },
  },
  [
    node('mask', { size: [2400, 3200] }, [part(BlockInput)]),
    node(
      'event_container',
      { active: false },
      [],
      [
        node('street', { at: [0, -30], size: [1200, 430] }, [
          part(Sprite, { spriteFrame: asset('spriteFrame', 'remote/-pet/event/textures/street/spriteFrame') }),
        ]),
        node(
          'event_title',
          { at: [0, 330] },
          [],
          [
            picture('reward_container', 'pill', { at: [0, -8], size: [240, 84] }, {}, [
              fishIcon('icon$Sprite', { at: [-70, 2], scale: 1.1 }),
              text('score$Label', '+0', { ...score, size: 48, at: [30, 0] }),
            ]),
          ],
        ),
        node(
          'car$UITransform',
          { at: [560, -172], size: [360, 320], anchor: [0.5, 0] },
          [],
          [
            node(
              'car_click',
              {},
              [],
              [
                node('Van', {}, [
                  part(Skeleton, { data: asset('spine', 'remote/-pet/event/spine/Van'), defaultAnimation: 'idle' }),
                ]),
              ],
            ),
          ],
        ),
      ],
    ),
    node(
      'before_start_prompt$UIOpacity',
      { at: [0, 60] },
      [part(Opacity, { opacity: 0 })],
      [
        art.picture('title$Sprite', 'car_prompt_normal', { at: [0, 30] }),
        tapHint('快点小车，鱼干就掉下来', [0, -70], 'hint'),
      ],
    ),
    node(
      'end_container',
      { at: [0, 60], scale: 0.3, active: false },
      [],
      [
        pass.picture('light', 'halo', { size: [340, 340] }),
        // Half size, because code scales the parent node to 2.
        cat('cat', 'RightIconIdle', { at: [-66, -44], scale: 0.5 }),
        fishIcon('reward_icon$Sprite', { at: [58, 24], scale: 1.5 }),
        text('end_score$Label', '+36', { ...score, at: [0, -58] }),
      ],
    ),
    node('foot', { size: [750, 0] }, [part(Widget, { bottom: 0 })]),
  ],
);
