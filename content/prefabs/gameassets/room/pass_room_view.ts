// Animations in front of a room, such as the celebration when it is finished.
import { BlockInput } from '#engine/components/BlockInput';
import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { asset, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { color } from '#framework/constants/style';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { button } from '../../kit/buttons';
import { bubble } from '../../kit/marks';
import { icon, inline, sprite } from '../../kit/picture';
import { text, type } from '../../kit/text';
import { screen } from '../../kit/view';

const FULL_SCREEN = { size: [2400, 3200] } as const;

const figure = (name: string, spine: string, place: NodeProps = {}, on: readonly NodeDraft[] = []): NodeDraft =>
  node(
    name,
    { ...place, active: false },
    [part(Skeleton, { data: asset('spine', `gameassets/room/spines/pass/${spine}`) })],
    on,
  );
/** The character who celebrates. Code can replace the default one. */
const hero = node('hero', { scale: 1.35 }, [
  part(Skeleton, { data: asset('spine', 'gameassets/tasknpcspine-4/NPC1') }),
]);

const reward = bubble('award_bubble', { width: 128, height: 64, at: [196, 10], active: false }, [
  inline('award', 4, { at: [0, 3] }, [icon('power', 44, {}, 'res_1'), text('power_value', '20', { ...type.number })]),
  text('how', '发给朋友，再回来领', { ...type.dim, on: 'ink', at: [-196, -76] }),
]);
const share = button('share_btn', '分享', { color: 'blue', width: 240, at: [0, -572], active: false });

export default screen(
  'pass_room_view',
  { options: { showMask: false, hideWhenClickMask: false, destroyWhenClose: true, viewLayer: ViewLayer.Top } },
  [
    node('mask', FULL_SCREEN, [
      sprite('white', FULL_SCREEN, { tint: color.dim }),
      part(Opacity, { opacity: 125 }),
      part(BlockInput),
    ]),
    figure('fireworks', 'Fireworks'),
    figure('cat', 'EpisodeCompleted', { at: [0, -296], scale: 1.2 }, [hero]),
    figure('ribbon', 'Ribbon'),
    figure('banner', 'GreatBanner', { at: [0, 300] }),
    figure('brush', 'Brush', { at: [0, 120] }),
    text('room_title', '客厅', { ...type.ribbon, size: 72, at: [0, 124], active: false }, [
      part(i18nLabel),
      part(Opacity),
    ]),
    button('pass_btn', '下一间', { size: 'L', width: 320, at: [0, -452], active: false }),
    button('go_btn', '好的', { size: 'L', width: 320, at: [0, -452], active: false }),
    node(share.data.name, share.data, share.parts, [...share.children, reward]),
  ],
);
