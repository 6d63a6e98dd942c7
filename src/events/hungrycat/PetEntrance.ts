/*
 * Turns gains of the pass and finished orders of the cat into animations. The pass follower
 * reports a gain, fish fly to the bowl, and after a delay the cat starts to eat; a completed order
 * makes it play with the ball. Without a cat node or skeleton, the cell works without the cat's
 * reactions.
 */
import { EventCell } from '#activity/kit/widgets/EventCell';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { delayPromise } from '#framework/utils/GameUtils';
import { followPass, type PassFollower } from '#pass/entrance/followPass';
import type { Gain } from '#pass/entrance/Gain';
import type {} from '#shell/status/StatusBarViewController';
import { CostumedCat } from './CostumedCat';
import { EatingCat } from './EatingCat';
import type { PetPassCardController } from './PetPassCardController';

/** Seconds to wait for the animation of the fish. */
const FISH_SECONDS = 1.5;
const EATING_DELAY_SECONDS = 1;

/** Cell of the hungry cat in the order bar. It animates fish to the cat's bowl. */
@registerClass('PetEntrance')
export class PetEntrance extends EventCell {
  protected readonly template = 'remote/-pet/entrance/prefab/pet_entrance';
  private pass: PassFollower | undefined;
  private cat: EatingCat | undefined;

  protected get rules(): PetPassCardController | undefined {
    return Entry.getController('PetPassCardController');
  }

  override onInit(): void {
    const figure = CostumedCat.createFor(this)?.figure;
    this.cat = figure && new EatingCat(figure);
    const pass = () => Entry.getController('PetPassCardViewController');
    this.pass = followPass(this, pass, { animateIcons: (gain) => this.animateFish(gain) });
    // Comes after the follower is set, so a refresh() during the base setup would already reach
    // it.
    super.onInit();
    this.addEventListener(EventName.PET_LIMIT_TASK_COMPLETE, () => this.cat?.playBall());
  }

  protected openPage(): void {
    Entry.getController('PetPassCardViewController')?.showView();
  }

  protected refresh(): void {
    this.pass?.refresh();
  }

  private async animateFish(gain: Gain): Promise<void> {
    // Without a bowl the fish fly to the cell itself.
    const bowl = this.getNodeWithName('bowl') ?? this.boundNode;
    const flight = { ...gain, targetWorldPoint: bowl.worldPosition, bezerTime: 0.8, everyDelay: 0.12 };
    const fish = this.getSpriteFrameWithName('fish');
    Entry.getController('StatusBarViewController')?.playCustomizeResourceAmination(flight, fish, false);
    await delayPromise(FISH_SECONDS);
    // The cell may be gone after the wait. Otherwise the bowl is filled 1.5 + 1 = 2.5 seconds
    // after the start of the flight. fillBowl() sets the portions instead of adding to them, so
    // quick gains do not pile up.
    if (this.isValid()) this.delayCall(EATING_DELAY_SECONDS, () => this.cat?.fillBowl());
  }
}
