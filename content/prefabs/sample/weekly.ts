// The weekly pack with the picture of a bicycle.
import { cell, view } from '../remote/-views/-limitgift/prefab/limit_gift_view';

export default view('weekly', true, [cell('res_2', '×94'), cell('res_1', '×30')]);
