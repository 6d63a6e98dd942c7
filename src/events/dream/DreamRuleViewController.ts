import { canOpenWindowNow, runAfterMove } from '#board/registry/automaticWindows';
import { viewController } from '#framework/classes/decorators';
import { FrameworkEvent } from '#framework/constants/FrameworkDefine';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { BaseViewController } from '#framework/views/BaseViewController';
import type {} from './DreamActivityController';
import type { DreamRuleView } from './DreamRuleView';

export type DreamWindowPage = 'start' | 'end';

/** Opens the window that appears at the start and at the end of the dream path. */
@viewController('DreamRuleViewController')
export class DreamRuleViewController extends BaseViewController<DreamRuleView> {
  /** Makes the window open after the end of the event, as soon as no other window is open. */
  override onGameStart(): void {
    const events = Entry.getManager(EventManager);
    for (const moment of [FrameworkEvent.HideView, EventName.UPDATE_BUTTONS]) {
      events?.addListener(moment, () => this.showEndWhenIdle(), this);
    }
  }

  showStartView(): void {
    this.showView('start' satisfies DreamWindowPage);
  }

  showEndView(): void {
    if (!this.isViewVisible) this.showView('end' satisfies DreamWindowPage);
  }

  private showEndWhenIdle(): void {
    const isOver = () => Entry.getController('DreamActivityController')?.needSettle ?? false;
    if (isOver()) runAfterMove(() => isOver() && canOpenWindowNow() && this.showEndView());
  }
}
