/*
 * Fills one entry of the cup list and decides which of its nodes are visible. `setData()` stores
 * the entry, writes its texts and then either plays the unlock animation or shows the nodes that
 * `parts()` derives from the entry's type and the cup's saved record. The list calls `showTime()`
 * separately to keep the countdowns current. Clicks on the cup buttons are passed on to the list's
 * controller.
 */
import { PlayerManager } from '#data/PlayerManager';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { i18nManager } from '#framework/texts/i18nManager';
import { TickManager } from '#framework/time/TickManager';
import { delayPromise, GameUtils } from '#framework/utils/GameUtils';
import type { BaseView } from '#framework/views/BaseView';
import { blockInput } from '#framework/views/blockInput';
import { ChildView } from '#framework/views/ChildView';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import type { CupData } from './CupData';
import { type CupListItemData, type CupListViewController, CupListItemType as Type } from './CupListViewController';

/** Names of the nodes that `showParts()` shows or hides. */
const STATE_NODES = [
  'view',
  'pass_suo',
  'left_tag_activity',
  'left_tag_level',
  'title',
  'desc',
  'text_layout',
  'developing',
  'nohave_mask',
  'count_time',
  'willBegin',
  'label_trophy',
  'icon_doubt',
  'icon_complete',
  'initiate_btn',
  'begin_btn',
  'rechallenge_btn',
] as const;
/**
 * Derived from the list above, so a misspelled node name in `parts()` fails to compile. A new node
 * must be added to the list, or `showParts()` would not hide it.
 */
type Part = (typeof STATE_NODES)[number];

/** The lock shakes this many times before it opens. */
const SHAKE_COUNT = 60;
/**
 * Time for the way out in the first shake. The way back takes as long again, so the first shake
 * lasts 0.18 seconds and all 60 together about 1.38 seconds.
 */
const FIRST_SHAKE_SECONDS = 0.09;
/** Each shake takes this share of the time of the previous shake, so the lock shakes faster and faster. */
const SHAKE_TIME_FACTOR = 0.87;
/**
 * Limit for each axis separately, in both directions.
 */
const MAX_SHAKE_OFFSET = 20;

const rules = () => Entry.getController('CupController');

/** An entry in the list of cups, with the buttons to start or enter a cup. */
@registerClass('CupListItem')
export class CupListItem extends ChildView<'remote/-cup/cuplist/item'> {
  /**
   * Has no model until `setData()` is called, so `cupId` is undefined at first.
   */
  private data: CupListItemData = { type: Type.NotHave };

  constructor(
    list: BaseView,
    private readonly controller: CupListViewController,
  ) {
    super(list);
  }

  override onInit(): void {
    // The handlers read `this.data` at the time of the click, so the listeners stay correct when
    // the cell is reused for another cup.
    const once = GameUtils.buttonCool(800);
    this.addClickEventListenerByName(
      'initiate_btn',
      once(() => void this.start()),
    );
    this.addClickEventListenerByName(
      'begin_btn',
      once(() => void this.controller.enter(this.data, false)),
    );
    this.addClickEventListenerByName(
      'rechallenge_btn',
      once(() => void this.controller.restart(this.data)),
    );
    this.addClickEventListenerByName('label_trophy', () => void this.explain());
  }

  get cupId(): string | undefined {
    return this.data.model?.id;
  }

  start(): Promise<void> {
    return this.controller.enter(this.data, true);
  }

  /** Shows how to win the cup. */
  explain(): Promise<void> {
    return Entry.getController('CupIntroViewController')?.explain(this.cupId) ?? Promise.resolve();
  }

  /**
   * The data must be stored first, because `cup`, `wonText` and `parts()` all read it.
   */
  setData(data: CupListItemData): void {
    this.data = data;
    const { model } = data;
    // The default clears the label if there is no model, so a reused cell does not keep the text
    // of its former cup.
    const write = (name: 'title' | 'desc', key = '') => {
      const label = this.getComponentWithName(name, i18nLabel);
      if (label) label.string = key;
    };
    write('title', model?.name);
    write('desc', this.cup?.isCupTaken ? this.wonText : model?.instruction);
    // `||` makes a level of 0 fall back to 12 too, not only a missing one.
    this.setText('unlock_level', i18nManager.getLabel('function_need_upgrade', [model?.level || 12]));
    if (model) this.getComponentWithName('cup_list_bg', Sprite)?.setFrameByName(`cup_list_bg_${model.id}`);
    const isNew = data.type === Type.Unlock && model && !this.controller.getItemIsShowedUnlockAniByCupId(model.id);
    if (isNew) void blockInput(() => this.playUnlock(model.id));
    else this.showParts(this.parts());
  }

  /** Updates the countdowns: to the start of the event, and to the end of the event or cup. */
  showTime(): void {
    const { cup } = this;
    const run = rules()?.activity;
    if (this.data.type === Type.Activity && run?.isOnline()) {
      this.setText('clock', TickManager.formatActivityButtonTime(run.intervalToOpen()));
      this.setText(
        'cup_time',
        run.isOnlineButClose() ? i18nManager.getLabel('cup_run_over') : time(run.intervalToClose()),
      );
    } else this.setText('cup_time', time(cup?.interval ?? 0));
  }

  /** Key of the text for a cup whose trophy the player has won. */
  private get wonText(): string {
    return this.data.type === Type.Activity && rules()?.isActivityOpen ? 'cup_won_again' : 'cup_won';
  }

  private get cup(): CupData | undefined {
    return PlayerManager.instance?.userData.cupData?.getCupData(this.cupId ?? '');
  }

  /**
   * Hides every state node that is not in `parts`, so callers must pass the complete set and not
   * just the changes.
   */
  private showParts(parts: readonly Part[]): void {
    for (const part of STATE_NODES) this.setNodeActive(part, parts.includes(part));
    this.showTime();
  }

  /**
   * An entry of type Activity is treated like an ordinary cup when the event is not online.
   */
  private parts(): readonly Part[] {
    const { type } = this.data;
    if (type === Type.NotHave) return ['nohave_mask'];
    const named: readonly Part[] = ['view', 'title'];
    if (type === Type.Developing) return [...named, 'left_tag_level', 'developing', 'pass_suo'];
    if (type === Type.Lock) return [...named, 'left_tag_level', 'text_layout', 'pass_suo'];
    const run = rules()?.activity;
    return [
      ...named,
      'label_trophy',
      ...(type === Type.Activity && run?.isOnline() ? this.partsOfEventCup() : this.partsOfOwnCup()),
    ];
  }

  private partsOfEventCup(): readonly Part[] {
    const { cup } = this;
    const run = rules()?.activity;
    const common: readonly Part[] = ['left_tag_activity', 'desc', cup?.isCupTaken ? 'icon_complete' : 'icon_doubt'];
    if (run?.isOnlineButNotOpen()) return [...common, 'willBegin'];
    // Checked before `hadOpen()`, so a cup that can be started shows the start button even if it
    // was opened before. If neither holds, the entry has no button.
    const begins = rules()?.canOpenCupActivity(cup?.cupId ?? '') ?? false;
    if (begins) return [...common, 'count_time', 'initiate_btn'];
    return [...common, 'count_time', ...(cup?.hadOpen() ? (['begin_btn'] as const) : [])];
  }

  private partsOfOwnCup(): readonly Part[] {
    const { cup } = this;
    const common: readonly Part[] = ['left_tag_level', 'desc', cup?.isCupTaken ? 'icon_complete' : 'icon_doubt'];
    // A won cup can still be entered, whatever other cup is in progress, and shows the time only
    // while it is being played.
    if (cup?.isCupTaken) return [...common, 'begin_btn', ...(cup.isChallenging() ? (['count_time'] as const) : [])];
    if (cup?.isChallenging()) return [...common, 'count_time', 'begin_btn'];
    // The player is playing another cup, so this one can't be started.
    if (rules()?.doingLevelCupId) return common;
    // A cup that was opened but is neither won nor running offers both a new try and plain entry.
    // One that was never opened offers only the start.
    return [...common, ...(cup?.hadOpen() ? (['rechallenge_btn', 'begin_btn'] as const) : (['initiate_btn'] as const))];
  }

  /** Animates the lock of the cup as it opens. */
  private async playUnlock(cupId: string): Promise<void> {
    // Recorded before the animation, so a `setData()` call in the meantime does not play it a
    // second time.
    this.controller.setItemIsShowedUnlockAniByCupId(cupId, true);
    this.showParts(['view', 'title', 'left_tag_level', 'desc', 'pass_suo']);
    const lock = this.getNodeWithName('pass_suo');
    if (!lock) return;
    const home = lock.position;
    // Gives an offset from -20 up to, but not including, 20. A random value of 0.75 gives 10.
    const spread = () => (Math.random() * 2 - 1) * MAX_SHAKE_OFFSET;
    const shaking = tween(lock);
    // Each shake goes to a random spot and back, so the lock ends where it began. The legs last
    // 0.09, 0.0783, 0.0681 seconds and so on.
    for (let i = 0, leg = FIRST_SHAKE_SECONDS; i < SHAKE_COUNT; i++, leg *= SHAKE_TIME_FACTOR) {
      shaking.to(leg, { x: home.x + spread(), y: home.y + spread() }).to(leg, { ...home });
    }
    await shaking.finished();
    lock.getComponent(Sprite)?.setFrameByName('pass_suo2');
    await delayPromise(0.6);
    // The cell may have been destroyed during the wait.
    if (!this.isValid()) return;
    await tween(lock).to(0.4, { scale: 0 }, { easing: 'backIn' }).finished();
    engine.tweens.stopAllByTarget(lock);
    // Restores the size and closed picture, because this cell may later show a locked cup.
    // `showParts()` follows without a wait, so an unlocked cup's lock is hidden before it can be
    // seen again.
    lock.scale = 1;
    lock.getComponent(Sprite)?.setFrameByName('pass_suo');
    this.showParts(this.parts());
  }
}

/**
 * Can stand below the class because it is only read when `showTime()` runs, after the module has
 * loaded.
 */
const time = (seconds: number): string => TickManager.formatActivityButtonTime(seconds);
