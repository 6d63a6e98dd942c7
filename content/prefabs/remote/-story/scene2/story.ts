// The second scene of the opening story: the player searches a bedroom for someone who is hiding.
import { Opacity } from '#engine/components/Opacity';
import { Widget } from '#engine/components/Widget';
import { type NodeDraft, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { bubble } from '../../../kit/marks';
import { picture } from '../../../kit/picture';
import { actor, fitted, magnifier, scene } from '../../../kit/stage';
import { text, type } from '../../../kit/text';

const SPINES = 'remote/-story/scene2/spine';
const FULL_SCREEN = { size: [2400, 3200] } as const;
const played = (name: string, plays?: string): NodeDraft => actor(name, `${SPINES}/${name}`, plays ? { plays } : {});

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
    magnifier('quilt_btn', [85, -190]),
    magnifier('curtain_btn', [190, 220]),
    magnifier('sofa_btn', [-165, -440]),
    node('slap_btn', { at: [89, -65], size: [100, 100] }),
    played('wrong'),
    played('right'),
  ]),
  [
    node(task.data.name, task.data, [...task.parts, part(Widget, { horizontalCenter: 0, bottom: 40 })], task.children),
    node('mask', FULL_SCREEN, [part(Opacity)], [picture('dark', 'white', FULL_SCREEN, { tint: color.dim })]),
  ],
);
