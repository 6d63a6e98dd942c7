// Posters of the short films.
import { drawing, group, type Picture, sticker } from './pictures';

type Thing = readonly [code: string, x: number, y: number, size: number, turn?: number];
const poster = (
  name: string,
  [from, to]: readonly [string, string],
  ground: string,
  things: readonly Thing[],
): Picture =>
  drawing(
    `poster-${name}`,
    [0, 0, 276, 200],
    `<linearGradient id="s" x1="0" x2="0" y1="0" y2="1"><stop offset="0" stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient><clipPath id="c"><rect width="276" height="200" rx="26"/></clipPath><g clip-path="url(#c)"><rect width="276" height="200" fill="url(#s)"/><ellipse cx="138" cy="214" rx="230" ry="72" fill="${ground}"/>${things
      .map(([code, x, y, size, turn = 0]) => group(`translate(${x} ${y}) rotate(${turn})`, sticker(code, 0, 0, size)))
      .join('')}</g><rect x="4" y="4" width="268" height="192" rx="22" fill="none" stroke="#fff" stroke-width="8"/>`,
    { whole: true },
  );

export const posters: { readonly [frame: string]: Picture } = {
  film1: poster('dance', ['#7D78CF', '#FFC9C2'], '#6FAE85', [
    ['1f3ee', 52, 46, 54],
    ['1f3ee', 222, 46, 54],
    ['1f431', 70, 130, 78, -8],
    ['1f43b', 138, 122, 94],
    ['1f437', 208, 130, 78, 8],
    ['1f3b6', 138, 42, 46],
  ]),
  film2: poster('journey', ['#8FD8FF', '#EAFBFF'], '#9BDD5E', [
    ['2600-fe0f', 48, 48, 58],
    ['1f69a', 150, 136, 118],
    ['1f43c', 112, 92, 58],
    ['1f981', 158, 86, 58],
    ['1f333', 240, 112, 74],
  ]),
  film3: poster('lily', ['#3D3B80', '#8C86D8'], '#4E8F77', [
    ['1f319', 222, 50, 56],
    ['1f438', 92, 112, 92],
    ['1fab7', 176, 142, 80],
  ]),
  film4: poster('reunion', ['#8C3550', '#FFB58A'], '#7B3B4C', [
    ['1f3e1', 196, 92, 104],
    ['1f430', 78, 118, 88, -6],
    ['1fad6', 138, 152, 62],
    ['2728', 48, 44, 50],
    ['1f3ee', 138, 44, 50],
  ]),
};
