import { atlasFrame } from '#engine/assets/formats';
import { BlockInput } from '#engine/components/BlockInput';
import { Sprite } from '#engine/components/Sprite';
import { Widget } from '#engine/components/Widget';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { QXTableView, TableViewFillDirection } from '#framework/widgets/QXTableView';
import { roundButton } from './buttons';
import { atBottom, atTop, cardArt, inSafeArea, tallList } from './cardScreens';
import { COLUMN_WIDTH } from './cards';
import { cloth } from './ground';
import { ribbon } from './panels';

const paper = asset('spriteFrame', atlasFrame('remote/-card/groupdetail/page', 'bg_history'));

/** Parts of a page for old card albums: yellowed paper with a list of rows. */
export const oldPage = (title: string, rows: readonly NodeDraft[] = []): readonly NodeDraft[] => [
  cloth(0xe9cfa0),
  inSafeArea([
    node('bg', { size: [738, 1190], anchor: [0.5, 1], at: [0, 523] }, [
      part(Sprite, { spriteFrame: paper }),
      part(Widget, { top: 144, bottom: 24, horizontalCenter: 0 }),
      part(BlockInput),
    ]),
    // Characters at the lower end of the page. They are drawn behind the rows, so that a long list can cover them.
    atBottom('visitors', [cardArt.picture('swappers', 'swappers', { at: [0, 170], scale: 1.1 })]),
    tallList(
      'table_view',
      {
        width: COLUMN_WIDTH * 3,
        top: 224,
        bottom: 62,
        parts: [part(QXTableView, { fillDirection: TableViewFillDirection.UpDown })],
      },
      rows,
    ),
    atTop('head', [
      ribbon('title', title, { at: [0, -150], width: 480 }),
      roundButton('back', 'sign-back', { at: [-318, -152] }),
    ]),
  ]),
];
