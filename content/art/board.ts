// Pictures for merge boards. Pictures that a theme can colour are white or pale.
import { drawing, type Picture } from './pictures';

const trayOf = (name: string, top: string, foot: string, lip: string, ground: string): Picture => ({
  ...drawing(
    name,
    [0, 0, 96, 100],
    `<linearGradient id="w" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="${top}"/><stop offset="1" stop-color="${foot}"/></linearGradient>
<rect y="6" width="96" height="94" rx="34" fill="#4A2A3C" fill-opacity=".22"/>
<rect width="96" height="97" rx="34" fill="${lip}"/>
<rect width="96" height="92" rx="34" fill="url(#w)"/>
<rect x="3" y="3" width="90" height="86" rx="31" fill="none" stroke="#fff" stroke-opacity=".35" stroke-width="3"/>
<rect x="10" y="10" width="76" height="76" rx="25" fill="${lip}"/>
<rect x="10" y="13" width="76" height="73" rx="24" fill="${ground}"/>`,
    { whole: true },
  ),
  slice: [44, 44, 46, 44],
});

/** The wooden tray behind the board cells. */
export const tray = trayOf('tray', '#F4BC78', '#DB9150', '#B0683A', '#C98450');
/** The tray for boards that are not made of wood. The game gives it a colour. */
export const plainTray = trayOf('plain-tray', '#FFFFFF', '#F0E9E5', '#C4B8B2', '#D6CCC6');

const slab = (name: string, lip: string, border: string, face: string): Picture =>
  drawing(
    name,
    [0, 0, 96, 96],
    `<rect x="2" y="2" width="92" height="92" rx="20" fill="${lip}"/><rect x="2" y="2" width="92" height="87" rx="20" fill="${border}"/><rect x="7" y="7" width="82" height="77" rx="15.500" fill="${face}"/>`,
    { whole: true },
  );

/** The background of items that an order needs. */
export const wanted = slab('wanted', '#358F2E', '#7ED14C', '#F3FBDD');
export const wantedAtChristmas = slab('wanted-christmas', '#BC3238', '#F2564A', '#FFF1E4');

/** The soap bubble around an item. */
export const soap = drawing(
  'soap',
  [-62, -62, 124, 124],
  `<radialGradient id="b" cx=".5" cy=".5" r=".5"><stop offset=".55" stop-color="#BFEBFF" stop-opacity=".1"/><stop offset=".82" stop-color="#A9DFFF" stop-opacity=".42"/><stop offset=".95" stop-color="#C9B8FF" stop-opacity=".75"/><stop offset="1" stop-color="#FFFFFF" stop-opacity=".95"/></radialGradient>
<circle r="59" fill="url(#b)"/><circle r="58" fill="none" stroke="#fff" stroke-opacity=".85" stroke-width="3"/>
<path d="M-42 -18A46 46 0 0 1 -16 -43" fill="none" stroke="#fff" stroke-width="9" stroke-linecap="round"/><circle cx="-46" cy="-3" r="4.500" fill="#fff"/>
<path d="M44 16A47 47 0 0 1 22 41" fill="none" stroke="#fff" stroke-opacity=".7" stroke-width="5" stroke-linecap="round"/>`,
);

/** Soft rays around an empty centre. */
export const shine = drawing(
  'shine',
  [-48, -48, 96, 96],
  `<radialGradient id="r" cx="0" cy="0" r="48" gradientUnits="userSpaceOnUse"><stop offset=".52" stop-color="#fff" stop-opacity="0"/><stop offset=".62" stop-color="#fff"/><stop offset="1" stop-color="#fff" stop-opacity="0"/></radialGradient>${Array.from(
    { length: 8 },
    (_, index) => `<path d="M0 0L-9 -48H9z" transform="rotate(${index * 45})" fill="url(#r)"/>`,
  ).join('')}`,
);
