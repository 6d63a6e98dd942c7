import { drawing, group, kit, type Picture, placed, rect, sticker } from './pictures';

/** The view through the window: a meadow. */
const view = `<clipPath id="v"><rect x="-196" y="-100" width="392" height="200" rx="16"/></clipPath>
<linearGradient id="s" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#8ED8FF"/><stop offset="1" stop-color="#EAFBFF"/></linearGradient>
<g clip-path="url(#v)"><rect x="-196" y="-100" width="392" height="200" fill="url(#s)"/><circle cx="138" cy="-52" r="22" fill="#FFF3B0"/>
<g fill="#fff" fill-opacity=".95"><circle cx="-128" cy="-44" r="16"/><circle cx="-106" cy="-54" r="22"/><circle cx="-82" cy="-44" r="15"/><rect x="-144" y="-46" width="78" height="18" rx="9"/><circle cx="36" cy="-18" r="11"/><circle cx="52" cy="-25" r="15"/><circle cx="69" cy="-18" r="10"/><rect x="25" y="-20" width="54" height="12" rx="6"/></g>
<ellipse cx="-110" cy="132" rx="190" ry="100" fill="#A4E08A"/><ellipse cx="120" cy="142" rx="200" ry="96" fill="#7CCB78"/></g>`;

/** A window, flags and plants for the wall of the kiosk. Only tall screens show them. */
export const shopWall: Picture = drawing(
  'shop-wall',
  [-375, -190, 750, 340],
  group(
    '',
    rect(-214, -118, 428, 236, 30, 'milk'),
    view,
    rect(-6, -102, 12, 206, 3, 'milk', 'c1'),
    rect(-230, 100, 460, 26, 12, 'milk'),
    placed(kit('garland'), 0, -128, 1.2),
    ...[-300, 300].flatMap((x) => [rect(x - 62, 100, 124, 20, 10, 'wood'), sticker('1fab4', x, 50, 112)]),
  ),
  { whole: true },
);
