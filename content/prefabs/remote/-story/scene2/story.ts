// The search: three places to look into, and everybody who hides there.
import { atlasFrame } from '#engine/assets/formats';
import { Opacity } from '#engine/components/Opacity';
import { Sprite } from '#engine/components/Sprite';
import { Widget } from '#engine/components/Widget';
import { asset, type Draft, node, part } from '#engine/prefab/builder';
import { color } from '#framework/style';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { ScaleAnimation } from '#framework/widgets/ScaleAnimation';
import { press } from '../../../kit/buttons';
import { bubble } from '../../../kit/marks';
import { picture, sprite } from '../../../kit/picture';
import type { Spot } from '../../../kit/place';
import { actor, fitted, scene } from '../../../kit/stage';
import { text, type } from '../../../kit/text';

const SPINES = 'remote/-story/scene2/spine';
const COVER = { size: [2400, 3200] } as const;
const played = (name: string, plays?: string): Draft => actor(name, `${SPINES}/${name}`, plays ? { plays } : {});

/** A magnifier on what may hide somebody. */
const look = (name: string, at: Spot): Draft =>
  node(
    name,
    { at, size: [112, 112], touch: [150, 150] },
    [sprite('disc', { size: [112, 112] }), press(), part(ScaleAnimation, { factor: 1.12, duration: 0.5 })],
    [
      node('glass', { size: [84, 84] }, [
        part(Sprite, {
          spriteFrame: asset('spriteFrame', atlasFrame('gameassets/roomshared-2/textures/signs', 'pic_magnifier')),
        }),
      ]),
    ],
  );

const task = bubble('dialog', { width: 620, height: 128 }, [
  text('task', '', { ...type.heading, color: color.ink9, at: [0, 26], width: 580 }, [
    part(i18nLabel, { i18nKey: 'novice_story_4' }),
  ]),
  text('hint', '', { ...type.body, at: [0, -26], width: 580 }, [part(i18nLabel, { i18nKey: 'novice_story_5' })]),
]);

export default scene(
  fitted('content', [
    played('bg', 'idle'),
    played('friend', 'StartIdle'),
    played('quilt', 'idle1'),
    played('curtain'),
    played('guest', 'fear'),
    played('sofa'),
    played('cat'),
    look('quilt_btn', [85, -190]),
    look('curtain_btn', [190, 220]),
    look('sofa_btn', [-165, -440]),
    node('slap_btn', { at: [89, -65], size: [100, 100] }),
    played('wrong'),
    played('right'),
  ]),
  [
    node(task.data.name, task.data, [...task.parts, part(Widget, { horizontalCenter: 0, bottom: 40 })], task.children),
    node('mask', COVER, [part(Opacity)], [picture('dark', 'white', COVER, { tint: color.dim })]),
  ],
);
