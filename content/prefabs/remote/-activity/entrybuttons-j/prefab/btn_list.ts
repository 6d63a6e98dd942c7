// Prefabs for a column of event entrances.
import { content, earnedPoints, entranceList, figure, ground, words } from '../../../../kit/entrances';

export default {
  btn_list: entranceList('btn_list'),
  activity_btn_bg: ground(),
  activity_other_content: figure(),
  activity_btn: content(),
  activity_text: words(),
  get_item_animation: earnedPoints('get_item_animation', 'gift'),
};
