// The loading screen: a picture, an animation, the progress bar and the login buttons.
import { BlockInput } from '#engine/components/BlockInput';
import { Button } from '#engine/components/Button';
import { Label } from '#engine/components/Label';
import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { Toggle } from '#engine/components/Toggle';
import { Widget } from '#engine/components/Widget';
import { asset, componentOf, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { QXButton } from '#framework/widgets/QXButton';
import { AgePrompt } from '#launcher/AgePrompt';
import { MainScene } from '#launcher/MainScene';
import { progressBar } from '../../kit/bars';
import { button, link } from '../../kit/buttons';
import { picture, replaceAtlas, sprite } from '../../kit/picture';
import { text, type } from '../../kit/text';

const single = (path: string) => asset('spriteFrame', `${path}/spriteFrame`);

const background = node('scene_bg', {}, [
  part(Sprite, { sizeMode: SpriteSize.Raw, spriteFrame: single('gameassets/loading/scene_bg') }),
]);
const wordMark = node('word_mark', { at: [0, 399] }, [
  part(Sprite, { sizeMode: SpriteSize.Raw, spriteFrame: single('gameassets/loading/word_mark') }),
]);
const role = node('role', { at: [0, -333] }, [part(Skeleton)]);

const bar = progressBar('ProgressBar', { width: 516, height: 36 });
const percent = text('progress_num', '0%', { ...type.number, size: 28, on: 'gold' });
const track = node(
  'progress',
  { at: [0, -456], size: [540, 56] },
  [sprite('pill', { size: [540, 56] })],
  [bar, percent],
);

const wechat = button('wx_login_btn', '微信登录', { size: 'L', width: 360 });
const quick = button('quick_login_btn', '开始游戏', { size: 'L', width: 360 });
const apple = button('apple_login_btn', 'Apple 登录', { color: 'ink', width: 270 });
const guest = button('guest_login_btn', '游客登录', { color: 'blue', width: 270 });
const logins = node(
  'login_btn_container',
  { at: [0, -440], size: [0, 0], active: false },
  [part(Layout, { type: LayoutType.Horizontal, resizeMode: ResizeMode.Container, spacingX: 24 })],
  [quick, wechat, apple, guest],
);

const mark = picture('checked', 'box-on');
const toggle = node(
  'toggle_btn',
  { at: [-174, 0], size: [44, 44], touch: [88, 88] },
  [sprite('box-off', { size: [44, 44] }), part(Toggle, { checkMark: mark })],
  [mark],
);
const terms = link('privacy_btn', '《隐私政策》', { at: [86, 2] });
const privacy = node(
  'privacy',
  { at: [0, -546], size: [410, 56] },
  [sprite('pill', { size: [410, 56] })],
  [toggle, text('privacy_label', '已阅读并同意', { ...type.body, at: [-66, 2] }), terms],
);

const uid = text('uid', '', { ...type.number, size: 22, color: color.white, on: 'green', at: [0, -614] });

/** Above the title's left corner. On low phones, this is beside the menu button of a mini game. */
const age = node('age_prompt', { at: [-307, 587], size: [88, 112] }, [
  part(Sprite, { sizeMode: SpriteSize.Raw }),
  part(Button),
  part(AgePrompt, {
    ageSprites: [single('resources/textures/age_prompt_8'), single('resources/textures/age_prompt_12')],
  }),
]);

const splash = node(
  'splash',
  { size: [750, 1334] },
  // Blocks touches, because the first page of the game is already open behind the loading screen for a moment.
  [part(Widget, { left: 0, right: 0, top: 0, bottom: 0 }), part(BlockInput)],
  [background, wordMark, role, track, logins, privacy, uid, age],
);
replaceAtlas('gameassets/loading/start', splash);

export default node(
  'start_scene',
  { size: [750, 1334] },
  [
    part(Widget, { left: 0, right: 0, top: 0, bottom: 0 }),
    part(MainScene, {
      splash,
      progress: componentOf(bar, ProgressBar),
      progressNum: componentOf(percent, Label),
      role: componentOf(role, Skeleton),
      quickButton: componentOf(quick, QXButton),
      guestButton: componentOf(guest, QXButton),
      wechatButton: componentOf(wechat, QXButton),
      appleButton: componentOf(apple, QXButton),
      loginButtons: logins,
      privacy,
      toggleButton: componentOf(toggle, Toggle),
      privacyButton: componentOf(terms, QXButton),
      uid: componentOf(uid, Label),
      sceneBg: componentOf(background, Sprite),
    }),
  ],
  [splash],
);
