// A column of entrances, and the four views of which each entrance is made.
import { content, earnedPoints, entranceList, figure, ground, words } from '../../../../kit/entrances';

export default {
  btn_list: entranceList('btn_list'),
  activity_btn_bg: ground(),
  activity_other_content: figure(),
  activity_btn: content(),
  activity_text: words(),
  /** The picture of an event's own thing takes the place of the gift. */
  get_item_animation: earnedPoints('get_item_animation', 'gift'),
};
