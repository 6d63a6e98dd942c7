/*
 * Lets the player page through the characters and keeps the choice in the view until the window
 * closes. Closing hands it to the controller, whichever button was used; only `go` also joins the
 * event and opens the match page. The preview starts with the character saved in the record.
 */
import { startGuide } from '#common/guides';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { BaseView } from '#framework/views/BaseView';
import { CHARACTER_COUNT, showCharacter } from './showCharacter';

/** The window in which the player chooses a character and joins the event. */
@registerClass('FansWarOpenView')
export class FansWarOpenView extends BaseView<'remote/-activity/-fanswar/open/prefab/fans_war_open_view'> {
  private characterIndex = 0;

  override onInit(): void {
    this.characterIndex = this.rules?.record?.characterIndex ?? 0;
    showCharacter(this.getNodeWithName('character_sample'), this.characterIndex);
    this.addClickEventListenerByName('left_arrow', () => this.showNextCharacter(-1));
    this.addClickEventListenerByName('right_arrow', () => this.showNextCharacter(1));
    this.addClickEventListenerByName('back', () => this.viewController?.hideView());
    this.addClickEventListenerByName('go', () => this.viewController?.hideView(() => this.enter()));
  }

  override onOpenAnimationComplete(): void {
    startGuide('FansWarOpenViewChecker');
  }

  override onClose(): void {
    // Runs for `back` as well, so the character last shown is offered again next time, even if the
    // player hasn't joined.
    this.rules?.chooseCharacter(this.characterIndex);
  }

  private enter(): void {
    this.rules?.join();
    // If the page can't be opened, the search for an opponent starts without it.
    Entry.getController('FansWarMatchViewController')?.showView(undefined, (page) => {
      if (!page.isViewVisible) this.rules?.beginMatch();
    });
  }

  private showNextCharacter(step: 1 | -1): void {
    // Adding the count keeps the left side of `%` from becoming negative: with four characters, a
    // step back from 0 gives (0 - 1 + 4) % 4 = 3.
    this.characterIndex = (this.characterIndex + step + CHARACTER_COUNT) % CHARACTER_COUNT;
    playSound(AudioPath.CHOOSE);
    const stars = this.getNodeWithName('character_sample');
    showCharacter(stars, this.characterIndex);
    if (!stars) return;
    const size = 1.35;
    // Starts at 90 percent of the final size, so each change is seen as a small pop.
    stars.scale = size * 0.9;
    tween(stars).to(0.3, { scale: size }, { easing: 'backOut' }).start();
  }

  private get rules() {
    return Entry.getController('FansWarController');
  }
}
