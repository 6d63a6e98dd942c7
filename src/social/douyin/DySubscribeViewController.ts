/*
 * Sorts Douyin's answers into lists of template ids in the player's data, from which the remaining
 * kinds are derived. `requestWxSubscribe` hands the platform two callbacks, one for answers and
 * one for error codes. Both end in an event that refreshes the window, but only answers can lead
 * to a claim of the reward.
 */
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { dispatch } from '#framework/hooks/EventManager';
import { PlatformManager } from '#platform/PlatformManager';
import { BaseSubscribeViewController, setListed } from '../reminders/BaseSubscribeViewController';
import { DOUYIN_REMINDERS, REMINDERS, type ReminderKind } from '../reminders/kinds';
import type { DySubscribeView } from './DySubscribeView';

/** Error code of Douyin if the player has rejected this kind of reminder permanently. */
const PERMANENTLY_REJECTED = 4003;
/** Reminders for which the player needs to agree only once. */
const PERMANENT_KINDS: readonly ReminderKind[] = ['powerRemind'];

/** Controls the reminders on Douyin. The player allows them in a window, one kind after another. */
@registerClass('DySubscribeViewController')
export class DySubscribeViewController extends BaseSubscribeViewController<DySubscribeView> {
  readonly subscribeTypesAry = DOUYIN_REMINDERS;
  protected readonly reward = 'douyinReminders';

  /**
   * A kind remains until it is accepted or permanently refused. A plain "no" keeps it in the list,
   * so it is offered again.
   */
  getRemainKeys(): readonly ReminderKind[] {
    const refused = this.answers?.alwaysCancelSubscribeIds ?? [];
    return this.subscribeTypesAry.filter((kind) => !this.isWanted(kind) && !refused.includes(REMINDERS[kind]));
  }

  requestWxSubscribe(kinds: readonly ReminderKind[]): void {
    const templates = this.templatesOf(kinds);
    // Without templates, neither callback runs and no event is sent.
    if (templates.length === 0) return;
    const onResult = (accepted: ReadonlyMap<string, boolean>) => {
      for (const kind of this.kindsOf(accepted, (isAccepted) => isAccepted)) {
        // Kinds that need consent only once go into the long-time list, which `isWanted` reads as
        // well.
        if (PERMANENT_KINDS.includes(kind)) setListed(this.answers?.longTimeSubscribeIds, REMINDERS[kind], true);
      }
      this.storeAnswers(accepted);
      dispatch(EventName.UPDATE_BUTTONS);
      dispatch(EventName.SUBSCRIBE_COMPLETE);
      this.claimIfOpened();
    };
    const onFailure = (codes: ReadonlyMap<string, number>) => {
      // Other error codes change nothing, so those kinds stay among the remaining ones.
      for (const kind of this.kindsOf(codes, (code) => code === PERMANENTLY_REJECTED)) {
        setListed(this.answers?.alwaysCancelSubscribeIds, REMINDERS[kind], true);
      }
      // Sent after failures too, so that the window shows the changed list.
      dispatch(EventName.SUBSCRIBE_COMPLETE);
    };
    PlatformManager.instance.platform?.requestSubscribe(templates, onResult, onFailure);
  }

  /**
   * Either list is enough. Both hold template ids, so the kind is translated through `REMINDERS`
   * first.
   */
  protected override isWanted(kind: ReminderKind): boolean {
    const { subscribeIds = [], longTimeSubscribeIds = [] } = this.answers ?? {};
    return [...subscribeIds, ...longTimeSubscribeIds].includes(REMINDERS[kind]);
  }

  protected override onCountsLoaded(): void {
    this.claimIfOpened();
  }

  /**
   * Lets an open window check `haveReward` again and hide the reward.
   */
  protected override onPaid(): void {
    super.onPaid();
    dispatch(EventName.SUBSCRIBE_COMPLETE);
  }

  /**
   * Called after each answer and once the counts are loaded. Without an open window nothing is
   * claimed.
   */
  private claimIfOpened(): void {
    if (this.view?.isValid()) this.claimReward();
  }

  private kindsOf<Value>(
    answers: ReadonlyMap<string, Value>,
    matches: (value: Value) => boolean,
  ): readonly ReminderKind[] {
    // Answers are keyed by template. For accepted answers, a map of A to true and B to false gives
    // only the kind of A. Templates without a known kind are dropped, because `flatMap` removes
    // the empty array.
    return [...answers].flatMap(([template, value]) => (matches(value) ? (this.kindOf(template) ?? []) : []));
  }
}
