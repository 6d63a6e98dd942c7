/*
 * Binds the road's view to its page controller and fetches the event's rules by name on each
 * access, so `rules` is undefined whenever that lookup finds no controller.
 */
import { EventPageController } from '#activity/kit/pages/EventPageController';
import { viewController } from '#framework/classes/decorators';
import { Entry } from '#framework/Entry';
import type { FansWarController } from './FansWarController';
import type { WalkOfFameView } from './WalkOfFameView';

/** Opens the road of titles. */
@viewController('WalkOfFameViewController')
export class WalkOfFameViewController extends EventPageController<WalkOfFameView> {
  protected get rules(): FansWarController | undefined {
    return Entry.getController('FansWarController');
  }
}
