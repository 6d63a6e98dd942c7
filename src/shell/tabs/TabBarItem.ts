/*
 * Shows the state of one tab and reports touches on it through `onClick`. The locked, selected and
 * useless flags hold the state, and each setter redraws the whole tab through `refreshUI`. An
 * animated selection goes another way: `markAsSelected` sets the flag without a redraw, and
 * `playBeSelectedAnimation` then brings the picture to its selected place. Both ways must end with
 * the same scale and height.
 */
import { Component } from '#engine/Component';
import { engine } from '#engine/Engine';
import { component, stored } from '#engine/metadata';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { QXButton } from '#framework/widgets/QXButton';
import type { SpriteTimer } from '#framework/widgets/SpriteTimer';

const FRAME_SECONDS = 1 / 30;
/**
 * Shared by the animation and `refreshUI`, so that a redraw after the animation doesn't make the
 * picture jump.
 */
const SELECTED_Y = 55;

/** One tab with its picture, name, lock, red dot and countdown. */
@component('TabBarItem', { requires: [QXButton] })
export class TabBarItem extends Component {
  /** Contains the picture. Animations scale and move this node. */
  @stored container: Node | undefined = undefined;
  @stored bg: Node | undefined = undefined;
  @stored icon: Node | undefined = undefined;
  @stored text: Node | undefined = undefined;
  /** Name below the picture. Visible only while another tab is selected. */
  @stored caption: Node | undefined = undefined;
  @stored locked: Node | undefined = undefined;
  @stored red: Node | undefined = undefined;
  @stored timer: SpriteTimer | undefined = undefined;
  /** Class name of the page's controller. Empty for the tab of the cups. */
  @stored viewController = '';
  onClick: ((item: TabBarItem) => void) | undefined;
  private _isLocked = false;
  private _isSelected = false;
  /**
   * Takes priority over the other two flags: the picture, text, caption, lock and red dot are all
   * hidden.
   */
  private _useless = false;

  override onLoad(): void {
    const button = this.getComponent(QXButton);
    if (button) {
      button.onTouchEnd = () => {
        // A touch on the selected tab is dropped here, so the owner of `onClick` never hears of
        // it.
        if (!this._isSelected) this.onClick?.(this);
      };
    }
    this.refreshUI();
    this.hideTimer();
  }

  get isLocked(): boolean {
    return this._isLocked;
  }

  set isLocked(locked: boolean) {
    this._isLocked = locked;
    this.refreshUI();
  }

  set selected(selected: boolean) {
    this._isSelected = selected;
    this.refreshUI();
  }

  set useless(useless: boolean) {
    this._useless = useless;
    this.refreshUI();
  }

  /** Marks the tab as selected, and hides its red dot and its caption. */
  markAsSelected(): void {
    this._isSelected = true;
    show(this.red, false);
    show(this.caption, false);
  }

  /** Animates the selected tab. Resolves when the tab bar can move it to its new position. */
  playBeSelectedAnimation(): Promise<void> {
    const { container, text } = this;
    if (!container) return Promise.resolve();
    // Stops earlier tweens, which would otherwise compete for the same scale and position.
    engine.tweens.stopAllByTarget(container);
    return new Promise((resolve) => {
      tween(container)
        .to(FRAME_SECONDS, { scaleX: 0.8, scaleY: 0.8 })
        .to(2 * FRAME_SECONDS, { scaleX: 0.85, scaleY: 0.85 })
        .parallel(
          tween(container)
            .to(FRAME_SECONDS, { scaleX: 1, scaleY: 1 })
            .call(() => {
              // Comes after 1 + 2 + 1 frames, about 0.13 seconds, while the picture still has 6
              // frames of scaling left. The tab can thus start to move before the animation ends,
              // and the later `resolve` then has no effect.
              resolve();
              if (!text) return;
              text.active = true;
              text.scale = 0.6;
              tween(text).to(0.1, { scaleX: 1, scaleY: 1 }).start();
            })
            .to(FRAME_SECONDS, { scaleX: 1.2, scaleY: 1.2 })
            .to(5 * FRAME_SECONDS, { scaleX: 1, scaleY: 1 }),
          tween(container).to(0.1, { x: 0, y: SELECTED_Y }),
        )
        .finished()
        .then(() => resolve());
    });
  }

  startCountDownTimer(seconds: number): void {
    const { timer } = this;
    if (!timer) return;
    timer.interval = seconds;
    timer.onEnd = () => this.hideTimer();
    if (seconds > 0) {
      timer.play();
      this.showTimer();
    } else {
      timer.pause();
      this.hideTimer();
    }
  }

  showTimer(): void {
    show(this.bg, true);
    show(this.timer?.node, true);
  }

  hideTimer(): void {
    show(this.bg, false);
    show(this.timer?.node, false);
  }

  private refreshUI(): void {
    const { container } = this;
    // A locked tab keeps its selected flag but is drawn as unselected. Unlocking it redraws it as
    // selected.
    const selected = this._isSelected && !this._useless && !this._isLocked;
    const hidden = this._useless || this._isLocked;
    show(container, !hidden);
    show(this.text, selected);
    // A locked tab still shows its caption, in contrast to a useless one.
    show(this.caption, !selected && !this._useless);
    show(this.locked, this._isLocked && !this._useless);
    show(this.red, !hidden && !selected);
    const button = this.getComponent(QXButton);
    if (this._useless && button) button.interactable = false;
    if (!container || hidden) return;
    // A running selection animation would overwrite the scale and position set below, so a redraw
    // cuts it short.
    engine.tweens.stopAllByTarget(container);
    container.scale = selected ? 1 : 0.85;
    container.position = { x: 0, y: selected ? SELECTED_Y : 0 };
  }
}

/**
 * Nodes that aren't assigned are skipped, so a tab works without, for example, a lock or a
 * caption.
 */
function show(node: Node | undefined, active: boolean): void {
  if (node) node.active = active;
}
