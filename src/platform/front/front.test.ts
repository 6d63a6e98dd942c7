/*
 * Runs the login windows on a headless stage, from the real prefabs, and checks what a player
 * would see and tap. The window tests create a controller by its registered name, show its view,
 * let stage time pass, then read nodes or emit clicks. Setup builds a new stage and an empty list
 * of copied texts for each test, so no test depends on another. An error in the stage's log fails
 * a test even if its own expectations hold.
 */
import { existsSync } from 'node:fs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import authorizeView from '#content/prefabs/gameassets/-views/authorize/authorize_view';
import banView from '#content/prefabs/gameassets/-views/loginban/login_ban_prompt_view';
import noticeView from '#content/prefabs/gameassets/-views/loginnotice/prefab/login_notice_view';
import tipsView from '#content/prefabs/gameassets/-views/logintipsview/login_tips_view';
import privacyDetailView from '#content/prefabs/gameassets/-views/privacyView/privacy_detail_view';
import privacyView from '#content/prefabs/gameassets/-views/privacyView/privacy_view';
import socketView from '#content/prefabs/gameassets/-views/sockettips/socket_tips_view';
import { SpriteFrame } from '#engine/assets/assets';
import type { Bundle } from '#engine/assets/Bundle';
import { Label } from '#engine/components/Label';
import { RichText } from '#engine/components/RichText';
import { ScrollView } from '#engine/components/ScrollView';
import { engine } from '#engine/Engine';
import type { NodeDraft } from '#engine/prefab/builder';
import { createInstance } from '#framework/classes/registry';
import { i18nManager } from '#framework/texts/i18nManager';
import type { BaseViewController } from '#framework/views/BaseViewController';
import { ViewManager } from '#framework/views/ViewManager';
import { Stage } from '#hosts/headless/Stage';
import type { SocketTipsViewController } from '#net/SocketTipsViewController';
import '#framework/views/ViewAnimators';
import '#net/SocketTipsView';
import '#net/SocketTipsViewController';
import { EnNoticeType } from '#schema/pb';
import { PlatformManager } from '../PlatformManager';
import { device } from '../page';
import { standardDocuments } from '../WebPlatform';
import type { AuthorizeViewController } from './AuthorizeViewController';
import type { LoginNoticeViewController } from './LoginNoticeViewController';
import type { PrivacyDetailViewController } from './PrivacyDetailViewController';
import { PrivacyType } from './PrivacyType';
import type { PrivacyViewController } from './PrivacyViewController';
import { TipsType } from './TipsType';
import './everything';

/**
 * The keys are relative to `gameassets/-views/`, which the setup puts in front. Together they must
 * match the directories that the views return from `viewPrefabDirectory`.
 */
const PREFABS: Readonly<Record<string, NodeDraft>> = {
  'authorize/authorize_view': authorizeView,
  'loginban/login_ban_prompt_view': banView,
  'loginnotice/prefab/login_notice_view': noticeView,
  'logintipsview/login_tips_view': tipsView,
  'privacyView/privacy_detail_view': privacyDetailView,
  'privacyView/privacy_view': privacyView,
  'sockettips/socket_tips_view': socketView,
};

let stage: Stage;
let copied: string[];

beforeEach(() => {
  stage = new Stage();
  for (const [path, draft] of Object.entries(PREFABS)) stage.prefab(`gameassets/-views/${path}`, draft);
  copied = [];
  // Stands in for the clipboard. `void` drops the new length that `push` returns, so the promise
  // has no value.
  const copy = async (text: string) => void copied.push(text);
  device.page = { os: 'iOS', address: '', query: {}, copy, open: () => {}, reload: () => {} };
  PlatformManager.instance.setup();
});

afterEach(() => {
  vi.restoreAllMocks();
  expect(stage.logTexts('error')).toEqual([]);
});

/**
 * Finds the class by name, which works only because `everything` has been imported and has
 * registered it. The controller gets the view manager of the current stage, so it must not be kept
 * for another test.
 */
function controller<C extends BaseViewController>(name: string): C {
  const made = createInstance<C>(name);
  const views = stage.entry.getManager(ViewManager);
  if (!made || !views) throw new Error(`There is no ${name}.`);
  made.gm_init(views);
  made.init();
  return made;
}

/**
 * Throws for an unknown name, so that a misspelt node cannot pass as a hidden one.
 */
const node = (owner: BaseViewController, name: string) => {
  const found = owner.getView()?.getNodeWithName(name);
  if (!found) throw new Error(`The view has no node "${name}".`);
  return found;
};
const text = (owner: BaseViewController, name: string): string => node(owner, name).getComponent(Label)?.text ?? '';
/**
 * Keeps the order of the given names, so an expected list must follow the same order.
 */
const shown = (owner: BaseViewController, ...names: string[]): string[] =>
  names.filter((name) => node(owner, name).active);

test('the connection window shows the given texts and buttons, and stays open after a tap', async () => {
  const tip = controller<SocketTipsViewController>('SocketTipsViewController');
  const sure = vi.fn();
  tip.showViewWith({ uid: '7', body: '连接服务器失败，请重试', showSureButton: true, sureButtonCallback: sure });
  // Views open over stage time. Without this step, the nodes could not be read yet.
  await stage.seconds(1);
  expect([text(tip, 'hint$Label'), text(tip, 'uid$Label'), text(tip, 'sure$Label')]).toEqual([
    '连接服务器失败，请重试',
    'ID:7',
    '确定',
  ]);
  expect(shown(tip, 'mask', 'close_button', 'sure_button')).toEqual(['mask', 'sure_button']);
  node(tip, 'sure_button').emit('click');
  expect(sure).toHaveBeenCalledTimes(1);
  // The callback ran, but the window leaves closing to its caller.
  expect(tip.isViewVisible).toBe(true);
});

// The hints are mostly text keys, because `getLabel` gives back the key here. The privacy hint is
// a whole sentence already. The socket tip has its button without a callback, while the old
// version has one because of its callback.
test.each([
  { tip: [TipsType.AccountDiabled, 'banned for cheating'], hint: 'UI_account_disabled', buttons: [] },
  { tip: [TipsType.Privacy, '7'], hint: '请勾选并同意登录按钮下的隐私协议后再进入游戏', buttons: ['close_btn'] },
  { tip: [TipsType.Socket, '7'], hint: 'UI_login_socket_error', buttons: ['btn'] },
  { tip: [TipsType.pbVersionLow, '7', () => {}], hint: 'UI_pb_version_low', buttons: ['btn'] },
])('the login tip $hint offers $buttons', async ({ tip, hint, buttons }) => {
  const tips = controller('LoginTipsViewController');
  tips.showView(tip);
  await stage.seconds(1);
  expect(text(tips, 'hint')).toBe(hint);
  expect(shown(tips, 'btn', 'close_btn')).toEqual(buttons);
  node(tips, 'uid').emit('click');
  // The second item takes the place of the player's id, so a tap copies it whatever it says, here
  // even the reason for a ban.
  expect(copied).toEqual([tip[1]]);
});

test('the login tip for an old game stays open until the game restarts', async () => {
  const tips = controller('LoginTipsViewController');
  const restart = vi.fn();
  tips.showView([TipsType.pbVersionLow, '7', restart]);
  await stage.seconds(1);
  // The second tap shows that the callback is kept. A tip of another type would drop it and close
  // after the first.
  for (let tap = 0; tap < 2; tap++) {
    node(tips, 'btn').emit('click');
    await stage.seconds(1);
  }
  expect([restart.mock.calls.length, tips.isViewVisible]).toEqual([2, true]);
});

test('counts down to the end of a ban', async () => {
  // Reduces each label to its first argument, so the hints below are bare seconds.
  vi.spyOn(i18nManager, 'getLabel').mockImplementation((_key, [seconds] = []) => `${seconds}`);
  const ban = controller('LoginBanPromptViewController');
  // The text joins the player's id and the seconds left: "7_2" is player 7 with 2 seconds.
  ban.showView('7_2');
  const hints: string[] = [];
  for (let second = 0; second < 4; second++) {
    await stage.seconds(1);
    hints.push(text(ban, 'hint'));
  }
  expect(text(ban, 'uid')).toBe('7');
  // The count stops at 0 and does not become negative in the fourth second.
  expect(hints).toEqual(['2', '1', '0', '0']);
});

test('the start waits until a notice is closed, and fails if the notice lets nobody in', async () => {
  const notices = controller<LoginNoticeViewController>('LoginNoticeViewController');
  // Without any notices there is nothing to wait for, so this resolves without a step of the
  // stage.
  await notices.tryShowLoginNoticeView();
  const notice = { id: '1', title: '维护公告', content: '今晚更新', noticeType: EnNoticeType.NOTICE_LOADING_GAME };
  // The normal notice comes first in the list but is passed over. Only the other type holds up the
  // start.
  notices.setLoginNoticeDatas([{ id: '0', noticeType: EnNoticeType.NOTICE_NORMAL }, notice]);
  let over = false;
  const first = notices.tryShowLoginNoticeView().then(() => {
    over = true;
  });
  await stage.seconds(1);
  expect([text(notices, 'notice_title'), over]).toEqual(['维护公告', false]);
  node(notices, 'close_btn').emit('click');
  await stage.seconds(1);
  await first;

  notices.setLoginNoticeDatas([{ ...notice, noticeType: EnNoticeType.NOTICE_LOADING_NOT_GAME }]);
  const second = notices.tryShowLoginNoticeView();
  await stage.seconds(1);
  // This type offers no way to close it, and a node that blocks clicks is active instead.
  expect(shown(notices, 'close_btn', 'block_click_node')).toEqual(['block_click_node']);
  notices.hideView();
  // The expectation is attached before time passes, so the rejection already has a handler when it
  // comes.
  await Promise.all([expect(second).rejects.toThrow(), stage.seconds(1)]);
});

// The first picture is reduced to a third in both directions: 1494 / 3 = 498 and 580 / 3 = 193.3,
// rounded to 193. The second keeps its size, so a narrow picture is not enlarged.
test.each([
  { picture: [1494, 580], shown: [498, 193] },
  { picture: [249, 580], shown: [249, 580] },
])('an announcement shows a picture of $picture pixels without distortion', async ({ picture, shown: size }) => {
  const [width = 0, height = 0] = picture;
  const shape = { x: 0, y: 0, width, height, resolution: 1, trimX: 0, trimY: 0, fullWidth: width, fullHeight: height };
  const notices = controller<LoginNoticeViewController>('LoginNoticeViewController');
  // Puts the picture in the map under the address that the notice names, so nothing has to be
  // downloaded. Only its size matters here.
  notices.noticeImageMap.set('http://a', new SpriteFrame('a', { width, height, image: undefined }, shape));
  notices.showView({ id: '1', bgImg: 'http://a', noticeType: EnNoticeType.NOTICE_LOADING_GAME });
  await stage.seconds(1);
  const image = node(notices, 'content_image');
  expect([image.active, Math.round(image.width), Math.round(image.height)]).toEqual([true, ...size]);
});

test('the game contains the legal texts that players can open', () => {
  const { privacyFileName, agreementFileName } = standardDocuments();
  // `PrivacyDetailView` loads these names from `txts/`. The path is relative to the working
  // directory, so the tests must start in the root of the project.
  const lost = [privacyFileName, agreementFileName].filter(
    (name) => !existsSync(`content/files/resources/txts/${name}.txt`),
  );
  expect(lost).toEqual([]);
});

test('a legal text is complete, but only the paragraphs near the visible part are drawn', async () => {
  // Each paragraph has ten lines. The single line breaks inside it must not split it, because only
  // a blank line starts a new label.
  const paragraphs = Array.from({ length: 20 }, (_, i) => `第 ${i} 段${'\n…'.repeat(9)}`);
  const load = async () => ({ text: paragraphs.join('\n\n') });
  // Replaces the bundle, so any file name gives this text.
  vi.spyOn(engine.assets, 'loadBundle').mockResolvedValue({ load } as unknown as Bundle);
  const legal = controller<PrivacyDetailViewController>('PrivacyDetailViewController');
  const labels = () => node(legal, 'content').children.flatMap((child) => child.getComponent(RichText) ?? []);
  const drawn = () => labels().flatMap(({ enabled }, i) => (enabled ? i : []));
  legal.showView(PrivacyType.USER);
  await stage.seconds(1);
  // Removes the colour tags that the view puts around each paragraph. Labels that are not drawn
  // must have their text too.
  expect(labels().map((label) => label.text.replace(/<.*?>/g, ''))).toEqual(paragraphs);
  expect(drawn()).toEqual([0, 1, 2, 3, 4]);
  // A target far beyond the end stops at the end, so the last five paragraphs are drawn.
  void node(legal, 'ScrollView').getComponent(ScrollView)?.scrollTo({ y: Number.MAX_SAFE_INTEGER });
  await stage.seconds(0.1);
  expect(drawn()).toEqual([15, 16, 17, 18, 19]);
  legal.hideView();
  await stage.seconds(1);
  // Closing removes the added labels and leaves the first one, empty.
  expect(labels().map((label) => label.text)).toEqual(['']);
});

test('asks for consent once, and allows it after a refusal if the game cannot close', async () => {
  const privacy = controller<PrivacyViewController>('PrivacyViewController');
  // This runtime does not ask for consent, so the promise resolves without a window. The next
  // lines switch the question on.
  await privacy.waitForNext();
  const { platform } = PlatformManager.instance;
  if (platform) platform.enablePrivacy = () => true;
  const consent = privacy.waitForNext();
  await stage.seconds(1);
  // A refusal neither settles the promise nor closes the window, so the player can still agree.
  node(privacy, 'no_btn').emit('click');
  expect(privacy.hasAgreedPrivacy()).toBe(false);
  node(privacy, 'yes_btn').emit('click');
  await consent;
  // The stored consent is enough now. A second question would leave this waiting.
  await privacy.waitForNext();
  expect(privacy.hasAgreedPrivacy()).toBe(true);
});

test('in the question for consent, only the document that a tap opens looks like a link', async () => {
  const platform = PlatformManager.instance.platform ?? expect.fail();
  Object.assign(platform, { enablePrivacy: () => true, useKwendoPrivacy: () => true });
  const open = vi.spyOn(platform, 'openPage');
  const privacy = controller<PrivacyViewController>('PrivacyViewController');
  void privacy.waitForNext();
  await stage.seconds(1);
  const question = node(privacy, 'text2').getComponent(RichText)?.text;
  // The pattern finds only titles directly after a colour tag. Another title with a colour of its
  // own would make the list longer.
  expect(question?.match(/(?<=<color=#\w+>)《.*?》/g)).toEqual(['《隐私政策》']);
  node(privacy, 'text2').emit('click');
  expect(open.mock.calls).toEqual([[platform.kwendoPrivacyURL()]]);
});

test('rejects if the runtime has no login, and closes the window', async () => {
  const authorize = controller<AuthorizeViewController>('AuthorizeViewController');
  // Attached before the stage moves on, so the rejection does not go unhandled.
  const asked = expect(authorize.authorize()).rejects.toThrow("Platform doesn't support login.");
  await stage.seconds(2);
  await asked;
  expect(authorize.isViewVisible).toBe(false);
});
