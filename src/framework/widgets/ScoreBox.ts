/*
 * Fills a name label and a score label from a record, and keeps the score and user id for callers.
 * `upData` sets everything at once through `upScore`, which can also roll the number in the label
 * by means of `TweenUtils`. Either label may be absent.
 */
import { Label } from '#engine/components/Label';
import { registerClass } from '../classes/registry';
import { shortenName } from '../texts/shortenName';
import { ChildView } from '../views/ChildView';
import { leadingNumber, TweenUtils } from './TweenUtils';

export interface ScoreRecord {
  readonly userId?: string;
  readonly value: number;
  readonly nickName?: string;
}

const FIRST = 0xfff626;
const OTHERS_COLOR = 0xffffff;

/** Shows a player's name and score. `upScore` can count up or down to the new score. */
@registerClass('ScoreBox')
export class ScoreBox extends ChildView {
  private shownScore = 0;
  private user = '';
  private scoreLabel: Label | undefined;
  private nameLabel: Label | undefined;

  override onInit(): void {
    this.scoreLabel = this.getComponentWithName('score_label', Label);
    this.nameLabel = this.getComponentWithName('name_label', Label);
  }

  get score(): number {
    return this.shownScore;
  }

  get userId(): string {
    return this.user;
  }

  upData(record?: ScoreRecord): void {
    if (!record) return;
    this.user = record.userId ?? '';
    const name = record.nickName ?? '';
    // A name that is missing or shortened to nothing appears as "...".
    if (this.nameLabel) this.nameLabel.text = shortenName(name, 5) || '...';
    void this.upScore(record.value, true);
  }

  upScore(value: number, immediate = false): Promise<this> {
    const label = this.scoreLabel;
    // Must be read before the label is overwritten. The roll starts from the number on display,
    // not from `shownScore`.
    const start = leadingNumber(label?.text ?? '');
    // Set before the roll, so `score` already returns the final value while the label is still
    // counting.
    this.shownScore = value;
    if (immediate && label) label.text = String(value);
    // Nothing to animate, so callers that wait for the promise continue without delay.
    if (immediate || !label || start === value) return Promise.resolve(this);
    return new Promise((resolve) => {
      TweenUtils.labelRollAnimation({ label, endValue: value, tag: 'ScoreBox', call: () => resolve(this) });
    });
  }

  setRankShow(rank: number): void {
    for (const label of [this.scoreLabel, this.nameLabel]) if (label) label.color = rank === 0 ? FIRST : OTHERS_COLOR;
  }
}
