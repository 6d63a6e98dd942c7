/*
 * Names the prefab for the scratch event's pack window and inherits all other behaviour.
 */
import { registerClass } from '#framework/registry';
import { EventPackView } from './EventPackView';

@registerClass('ActivityGiftpackView')
export class ActivityGiftpackView extends EventPackView {
  viewPrefabDirectory(): string {
    return 'remote/-activity/-scratch/activity_gift_pack';
  }
}
