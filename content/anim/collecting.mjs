// Figures of the butterfly and the balloon event, by asset path.
import { colourfulButterfly, naughtyBalloon } from '#content/art/collecting';
import { drawing, emoji, placed } from '#content/art/pictures';
import {
  balloonist,
  balloonPrize,
  floatingStar,
  flourish,
  risingBalloons,
  showButterfly,
  sittingButterfly,
  teasingBalloon,
  torrent,
  twoBalloons,
  wavingLine,
} from './recipes/collecting.mjs';
import { offer } from './recipes/prizes.mjs';

const ENTRANCES = 'remote/-activity/entrybuttons-j/spine';
const PASS = 'remote/-passcard/-balloonpasscard/passcard/spine';
const OFFERS = 'remote/-passCard/remind/spine';
const cup = emoji('1f3c6', 84);
const cat = { head: '1f431', coat: 'mint', apron: 'milk' };
const pig = { head: '1f437', coat: 'blue', apron: 'milk' };
/** Returns the picture in another size, with its centre at the origin. */
const large = (picture, scale) => {
  const [left, top, width, height] = picture.box.map((side) => side * scale);
  return drawing(
    `${picture.name}-large`,
    [-width / 2, -height / 2, width, height],
    placed(picture, -left - width / 2, -top - height / 2, scale),
  );
};

export const collectingFigures = {
  'remote/-butterfly/news/frenzy': torrent,
  'remote/-butterfly/news/colourful': showButterfly,
  'remote/-balloon/news/frenzy': risingBalloons,
  'remote/-balloon/news/naughty': teasingBalloon,
  'remote/-balloon/board/spine/line': wavingLine,
  'remote/-balloon/board/spine/balloon': floatingStar,
  [`${PASS}/marker`]: () => balloonist(pig),
  [`${PASS}/huahua`]: flourish,
  [`${ENTRANCES}/ButterFlyPass`]: () => sittingButterfly('an'),
  [`${ENTRANCES}/ButterFlyRank`]: () => sittingButterfly('Idle', { prize: cup }),
  [`${ENTRANCES}/qwyqs`]: twoBalloons,
  [`${ENTRANCES}/qsphb`]: () => balloonPrize(cup),
  [`${OFFERS}/ButterFlyPopUp`]: () => offer({ looks: cat, thing: large(colourfulButterfly, 1.8) }),
  [`${OFFERS}/BalloonPopUp`]: () => offer({ looks: pig, thing: large(naughtyBalloon, 1.6) }),
};
