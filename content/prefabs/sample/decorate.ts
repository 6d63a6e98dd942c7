// An example panel at the lower edge of the screen, in which the player buys furniture. Copy it to create a new panel.
import { dimOpacity } from '#framework/constants/style';
import { progressBar } from '../kit/bars';
import { priceButton } from '../kit/buttons';
import { scroll } from '../kit/lists';
import { card, cell } from '../kit/panels';
import { type Frame, icon } from '../kit/picture';
import { within } from '../kit/place';
import { stepReward } from '../kit/rewards';
import { text, type } from '../kit/text';
import { sheet } from '../kit/view';

const HEIGHT = 556;
const at = within(750, HEIGHT);

const piece = (name: string, shown: Frame, price: string, payable: boolean) =>
  card(name, { size: [200, 270] }, [
    cell('ground', { size: [172, 128], at: [0, 60] }, [icon('picture', 104, {}, shown)]),
    text('piece_label', '家具', { ...type.least, at: [0, -22] }),
    priceButton('build_btn', price, {
      size: 'S',
      width: 146,
      icon: 'res_0',
      color: payable ? 'green' : 'grey',
      at: [0, -80],
    }),
  ]);

export default sheet('decorate', { title: '布置小屋', height: HEIGHT, options: { maskOpacity: dimOpacity.room } }, [
  progressBar('chapter_bar', { width: 504, progress: 0.25, at: at(375, 154) }),
  stepReward('step_1', 'next', { at: at(270, 212), scale: 0.82 }, 'gift'),
  stepReward('step_2', 'over', { at: at(438, 94), scale: 0.82 }, 'res_1'),
  scroll('pieces', { size: [750, 280], sideways: true, gap: 12, padding: 54, at: at(375, 404) }, [
    piece('piece_1', 'home', '20', true),
    piece('piece_2', 'clock', '22', false),
    piece('piece_3', 'suitcase', '25', false),
    piece('piece_4', 'book', '30', false),
  ]),
]);
