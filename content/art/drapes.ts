// The drapes in front of a room that is not open yet. The origin is the centre of the room's frame.
import { drawing, type Picture } from './pictures';

const STRIPES = [-5, -4, -3, -2, -1, 0, 1, 2, 3, 4, 5];
const cloth = (side: -1 | 1) =>
  `<linearGradient id="drape${side}" gradientUnits="userSpaceOnUse" x1="${side * 260}" x2="0" y1="0" y2="0"><stop offset="0" stop-color="#FB7263"/><stop offset="1" stop-color="#C24650"/></linearGradient>
<path d="M${side * 260} -188H${side * 6}Q${side * 10} -60 ${side * 64} 20T${side * 96} 188H${side * 260}z" fill="url(#drape${side})"/>
<path d="M${side * 210} -180Q${side * 206} 0 ${side * 216} 184M${side * 158} -180Q${side * 150} 0 ${side * 172} 184M${side * 104} -180Q${side * 96} -20 ${side * 134} 184M${side * 52} -180Q${side * 46} -60 ${side * 92} 40" fill="none" stroke="#96283A" stroke-opacity=".34" stroke-width="7" stroke-linecap="round"/>`;
const trim = STRIPES.map(
  (i) =>
    `<path d="M${i * 48 - 24} -190H${i * 48 + 24}V-156A24 22 0 0 1 ${i * 48 - 24} -156z" fill="${i % 2 ? '#FFF7E8' : '#FB7263'}"/>`,
).join('');
const whole = { whole: true };

export const drapes: Picture = drawing('drapes', [-264, -192, 528, 384], cloth(-1) + cloth(1) + trim, whole);
/** The drapes as separate parts, for the animation in which they open. */
export const leftDrape: Picture = drawing('drape-left', [-264, -192, 264, 384], cloth(-1), { ...whole, scale: 1.5 });
export const rightDrape: Picture = drawing('drape-right', [0, -192, 264, 384], cloth(1), { ...whole, scale: 1.5 });
export const valance: Picture = drawing('valance', [-264, -192, 528, 62], trim, { ...whole, scale: 1.5 });
