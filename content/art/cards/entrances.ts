// Icons and titles of the buttons on the card page. Some buttons have an animated icon, which `cardIcon` creates.
import { drawing, emoji, type Picture } from '../pictures';
import { buttonLabel } from '../storeAtlases';

const two = (name: string, back: string, front: string): Picture =>
  drawing(
    name,
    [-48, -48, 96, 96],
    `<image data-picture="${back}" x="-46" y="-46" width="76" height="76"/><image data-picture="${front}" x="-8" y="-6" width="54" height="54"/>`,
  );

export const cardEntrances: { readonly [name: string]: Picture } = {
  icon_client_btn_2016: emoji('1f4d6', 88),
  icon_client_btn_2017: two('icon-exchange', '1f48c', '1f381'),
  icon_client_btn_2018: two('icon-history', '1f4da', '1f570-fe0f'),
  wish_ball: emoji('1f52e', 88),
  icon_activity_title_28_1010: buttonLabel('赛季手册'),
  icon_client_btn_title_2016: buttonLabel('小册子'),
  icon_client_btn_title_2017: buttonLabel('送卡'),
  icon_client_btn_title_2018: buttonLabel('往季'),
  icon_client_btn_title_2019: buttonLabel('免费卡包'),
  icon_client_btn_title_2020: buttonLabel('卡包礼盒'),
  icon_client_btn_title_2022: buttonLabel('卡片小摊'),
  icon_client_btn_title_2033: buttonLabel('许愿'),
};
