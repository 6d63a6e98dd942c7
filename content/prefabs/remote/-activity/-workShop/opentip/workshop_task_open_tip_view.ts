import { HorizontalAlign } from '#engine/components/Label';
import { RichText } from '#engine/components/RichText';
import { Skeleton } from '#engine/components/Skeleton';
import { asset, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { i18nRichText } from '#framework/widgets/i18nRichText';
import { button, priceButton } from '../../../../kit/buttons';
import { within } from '../../../../kit/place';
import { timedPlace } from '../../../../kit/timedOrders';
import { dialog } from '../../../../kit/view';

const HEIGHT = 600;
const at = within(630, HEIGHT);

/** The window in which the player can start the next round of timed orders at once, for diamonds. */
export default dialog('workshop_task_open_tip_view', { title: '现在开工', height: HEIGHT, closes: false }, [
  node(
    'place',
    { at: at(315, 206), scale: 0.9 },
    [],
    [
      ...timedPlace(),
      node('bell', { at: [110, -16], scale: 2 }, [
        part(Skeleton, {
          data: asset('spine', 'remote/-activity/-workShop/wait/bell_spine'),
          defaultAnimation: 'idle',
        }),
      ]),
    ],
  ),
  node('content', { at: at(315, 404), size: [520, 80] }, [
    part(RichText, {
      text: '花 2 颗钻石，马上开工？',
      fontSize: 30,
      lineHeight: 42,
      color: color.ink9,
      maxWidth: 520,
      horizontalAlign: HorizontalAlign.Center,
    }),
    part(i18nRichText, { i18nKey: 'kill_time', i18nParams: ['2'] }),
  ]),
  button('cancel_btn', '再等等', { color: 'blue', size: 'L', width: 236, at: at(180, HEIGHT - 92) }),
  priceButton('ensure_btn', '马上开工', { size: 'L', width: 260, at: at(442, HEIGHT - 92) }),
]);
