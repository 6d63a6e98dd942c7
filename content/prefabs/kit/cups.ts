// What all cups show of their passes.
import { cupIds } from '#content/art/cups';
import { artOf } from './art';

const art = artOf('gameassets/-views/task-3/textures/task_texture');

/** What each cup pays for its pass, and that of the first one for what all cups share. */
export const cupPoints = cupIds.map((id) => art.frame(`cup_pass_${id}`));
export const cupPoint = art.frame('cup_pass_1450001');
