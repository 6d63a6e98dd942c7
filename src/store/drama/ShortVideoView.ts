/*
 * Shows the cover with moving texts, plays the free episode in the window, and leads to the
 * payment or to the partner's mini game. The purchase state and the watched ids come from the
 * controller, and `updateView()` derives the visible buttons from them and from `stopFilm`, so it
 * has to run after each change of these. A film starts in `watch()` and ends in `endFilm()`, which
 * also restores the music and the cover. Separately, a loop counts idle seconds and starts the
 * tutorial for the play button.
 */
import { convertConfigPropsToPbDatas } from '#common/rewards/rewardLists';
import { SpriteAtlas } from '#engine/assets/assets';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { AudioManager } from '#framework/sound/AudioManager';
import { BaseView } from '#framework/views/BaseView';
import { TipsManager } from '#framework/views/TipsManager';
import { ViewManager } from '#framework/views/ViewManager';
import { GuideManager } from '#guide/GuideManager';
import { PlatformManager } from '#platform/PlatformManager';
import { EnRewardType } from '#schema/pb';
import { FloatingTexts } from './FloatingTexts';
import { ShortVideoItem } from './ShortVideoItem';
import type { ShortVideoViewController } from './ShortVideoViewController';

/** Id of the tutorial that points at the play button. */
const POINTER_TUTORIAL = '220093';
/**
 * Seconds without a tap on a button until the tutorial starts. The longer time applies after the player has ignored the
 * tutorial twice or has tapped a button.
 */
const IDLE_SECONDS = { soon: 5, late: 10 } as const;
const MAX_IGNORED = 2;
/**
 * Seconds that the tutorial stays on screen before it is ended and counted as ignored.
 */
const POINTER_SECONDS = 3;
const TEXTS = Array.from({ length: 10 }, (_, i) => `floating_text${i + 1}`);

const showLoadError = () => TipsManager.instance?.show('UI_wlyc');

/** The window of the short drama. It shows the cover and the first episode, and sells a pack with all episodes. */
@registerClass('ShortVideoView')
export class ShortVideoView extends BaseView<'remote/shortvideo/prefab/short_video_view'> {
  private texts: FloatingTexts | undefined;
  /**
   * Timer of the loop that adds texts. `updateView()` replaces it, so it must be cancelled first.
   */
  private textTimer = 0;
  private idleSeconds = 0;
  private ignoredCount = 0;
  /**
   * Set only while a film is playing, so it also serves as the flag for that state.
   */
  private stopFilm: (() => void) | undefined;

  override onInit(): void {
    this.showPack();
    this.prepareTexts();
    this.onTap('play_btn', () => this.watch());
    this.onTap('buy_btn', () => this.buy('shortvideo_gift_buy'));
    this.onTap('lock', () => this.buy('shortvideo_unlock_click'));
    this.onTap('go_btn', () => {
      trackEvent('shortvideo_jump');
      void this.drama.goToDrama();
    });
    this.onTap('touch_layer', () => this.endFilm());
    this.addEventListener(EventName.UP_SHORT_VIDEO, () => this.updateView());
    this.loopCall(1, 1, () => this.countIdle());
    this.guides?.registerGuideDataSource('ShortVideoLocation', this);
  }

  override onOpen(): void {
    // `ignoredCount` is not reset here, so a player who has reached the longer waiting time keeps
    // it when this view opens again.
    this.idleSeconds = 0;
    this.updateView();
  }

  override onClose(): void {
    this.endFilm();
    // Must come after `endFilm()`: if a film was playing, that call updates the view and thereby
    // starts the loop for the texts again.
    this.stopTexts();
    this.guides?.finishGuideById(POINTER_TUTORIAL);
  }

  override onDestroy(): void {
    this.texts?.destroy();
    this.guides?.finishGuideById(POINTER_TUTORIAL);
  }

  /** The button that the tutorial points at. */
  shape(): Node | undefined {
    return this.getNodeWithName('play_btn');
  }

  private get drama(): ShortVideoViewController {
    return this.viewController as ShortVideoViewController;
  }

  private get guides(): GuideManager | undefined {
    return Entry.getManager(GuideManager);
  }

  private get watchedCount(): number {
    return this.drama.shortVideoGift?.watchedIds.length ?? 0;
  }

  private onTap(name: 'play_btn' | 'buy_btn' | 'lock' | 'go_btn' | 'touch_layer', run: () => void): void {
    this.addClickEventListenerByName(name, () => {
      this.idleSeconds = 0;
      // Any button tap switches to the longer waiting time at once, as if the tutorial had been
      // ignored twice.
      this.ignoredCount = MAX_IGNORED;
      this.guides?.finishGuideById(POINTER_TUTORIAL);
      run();
    });
  }

  private showPack(): void {
    const pack = this.drama.targetGiftModel;
    const template = this.getPrefabWithName('short_video_item');
    const row = this.getNodeWithName('rewards');
    if (!pack || !template || !row) return;
    this.setText('orgPrice', `￥ ${pack.Oriprice}`);
    this.setText('price', `￥ ${pack.price}`);
    for (const { type, itemId, amount } of convertConfigPropsToPbDatas(pack.props)) {
      const node = instantiate(template);
      row.addChild(node);
      const item = new ShortVideoItem(this);
      item.bindNode(node);
      if (type === EnRewardType.REWARD_TYPE_SHORT_VIDEO) item.showVideo();
      else item.setData(itemId, amount, type);
    }
  }

  private updateView(): void {
    const { isBought, showVideoCount } = this.drama;
    // With one free episode, a player who has not paid sees the play button at 0 watched episodes
    // and the lock from 1 on. After the purchase, nothing is locked.
    const isLocked = !isBought && this.watchedCount >= showVideoCount;
    this.setNodeActive('go_btn', isBought);
    this.setNodeActive('buy_btn', !isBought);
    this.setNodeActive('org', !isBought);
    this.setNodeActive('lock', isLocked);
    this.setNodeActive('play_btn', !isLocked);
    for (const name of ['player', 'touch_layer'] as const) this.setNodeActive(name, this.stopFilm !== undefined);
    // This method runs many times while the window is open. Without this step, each run would
    // leave one more loop adding texts.
    this.stopTexts();
    if (isLocked || this.stopFilm) return;
    // Between 0.5 and 1.5 seconds, chosen once for the whole loop and again at the next update.
    const interval = 0.5 + Math.random();
    this.textTimer = this.loopCall(interval, interval, () => this.texts?.addText());
  }

  private buy(report: string): void {
    trackEvent(report);
    void this.drama.pay();
  }

  private watch(): void {
    trackEvent('shortvideo_click');
    if (this.drama.isBought) {
      void this.drama.goToDrama();
      return;
    }
    // Episodes count from 1: with 0 watched this is episode 1, which has a path. With 1 watched it
    // is 2, for which `videoPathAt()` returns an empty string, so nothing plays.
    const episode = this.watchedCount + 1;
    const player = this.getNodeWithName('player');
    const url = this.drama.videoPathAt(episode);
    if (!player || !url || this.stopFilm) return;
    player.active = true;
    const onEnd = (isSeen: boolean) => {
      // An episode counts as watched only if the player reports it as seen. This is what locks the
      // play button at the update in `endFilm()`.
      if (isSeen) this.drama.shortVideoGift?.watchedIds.push(String(episode));
      else showLoadError();
      this.endFilm();
    };
    this.stopFilm = PlatformManager.instance.platform?.playVideo(url, player, onEnd);
    if (this.stopFilm) Entry.getManager(AudioManager)?.pauseMusic();
    else showLoadError();
    // Hides the player node again if no film has started, because `stopFilm` is then undefined.
    this.updateView();
  }

  private endFilm(): void {
    const { stopFilm } = this;
    // The tap layer, the end of the film and the closing window all lead here, so a call without a
    // running film must do nothing.
    if (!stopFilm) return;
    // Cleared before the call, so that a nested call to `endFilm()` returns at once.
    // `updateView()` below also needs it cleared to bring back the cover.
    this.stopFilm = undefined;
    stopFilm();
    Entry.getManager(AudioManager)?.resumeMusic();
    this.updateView();
  }

  private prepareTexts(): void {
    const template = this.getPrefabWithName('floating_text');
    const atlas = this.getAssetWithName('short_video', SpriteAtlas);
    const [start, lowest, end] = (['start_mark', 'low_mark', 'end_mark'] as const).map((name) =>
      this.getNodeWithName(name),
    );
    // Without one of these nodes or assets, `texts` stays undefined and the window works without
    // moving texts.
    if (!template || !atlas || !start || !lowest || !end) return;
    // Names that the atlas does not contain are dropped, so the list may be shorter than `TEXTS`.
    const pictures = TEXTS.flatMap((name) => atlas.getSpriteFrame(name) ?? []);
    this.texts = new FloatingTexts(template, pictures, { start, lowest, end });
  }

  private stopTexts(): void {
    this.timerManager?.cancel(this.textTimer);
    this.texts?.stop();
  }

  private countIdle(): void {
    const { guides } = this;
    // The tutorial only makes sense while the play button has something to start: the drama after
    // the purchase, or the first episode before it.
    const canContinue = this.drama.isBought || this.watchedCount === 0;
    if (!guides || !this.isActive()) return;
    // True if another window is open above this one.
    const isCovered = (Entry.getManager(ViewManager)?.showingMaskCount ?? 0) > 1;
    if (isCovered) guides.finishGuideById(POINTER_TUTORIAL);
    // These cases pause the count without resetting it, so the seconds collected earlier still
    // apply afterwards.
    if (isCovered || this.stopFilm || !canContinue || guides.isExecuting()) return;
    this.idleSeconds++;
    // With `ignoredCount` at 0, the fifth counted second starts the tutorial. Once it is 2 or
    // more, the tenth does.
    if (this.idleSeconds < (this.ignoredCount >= MAX_IGNORED ? IDLE_SECONDS.late : IDLE_SECONDS.soon)) return;
    this.idleSeconds = 0;
    guides.executeGuideById(POINTER_TUTORIAL);
    this.delayCall(POINTER_SECONDS, () => {
      if (!this.isActive()) return;
      // Also runs if the player tapped a button in the meantime. The count then goes from 2 to 3,
      // which is why the check above uses `>=`.
      this.ignoredCount++;
      guides.finishGuideById(POINTER_TUTORIAL);
    });
  }
}
