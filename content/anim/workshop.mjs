// Figures of the workshop event and of timed orders, by asset path.
import { emoji } from '#content/art/pictures';
import { cog } from '#content/art/workshop';
import { flourish } from './recipes/collecting.mjs';
import { offer } from './recipes/prizes.mjs';
import { alarm, badge, bell, flyingCog, helpers, kiteRider } from './recipes/workshop.mjs';

const HOME = 'remote/-activity/-workShop';
const ENTRANCES = 'remote/-activity/entrybuttons-j/spine';
const PASS = 'remote/-passcard/-spritePassCard/passcard/spine';
const cat = { head: '1f431', coat: 'mint', apron: 'milk' };

export const workshopFigures = {
  [`${HOME}/npc-2/JLGF-npc`]: helpers,
  'gameassets/-views/task-3/spine/JLGF-dingdandaojishi': alarm,
  [`${HOME}/wait/bell_spine`]: bell,
  [`${HOME}/entrance/JLGF-jifenDX`]: flyingCog,
  [`${PASS}/marker`]: () => kiteRider(cat),
  [`${PASS}/huahua`]: flourish,
  [`${ENTRANCES}/tongxingzheng`]: () => badge('idle-zong', emoji('1f9f0', 92)),
  [`${ENTRANCES}/paihangbang`]: () => badge('idle', emoji('1f3c6', 92)),
  [`${ENTRANCES}/jinglin`]: () => badge('idle', emoji('1f381', 92)),
  'remote/-passCard/remind/spine/SpritePopUp': () => offer({ looks: cat, thing: cog }),
};
