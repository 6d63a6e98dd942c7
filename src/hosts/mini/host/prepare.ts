import '../../broughtMethods';
import { brought, settings } from 'virtual:publisher';
import { channelSettings } from '#platform/channelSettings';
import { analyticsServices } from '../analytics/services';
import { runtime } from '../runtime';
import { fillGaps } from './standIns';
import { machine } from './thisMachine';

// Runs before everything else of the build is loaded.
runtime.game = RUNTIME;
runtime.quick = RUNTIME;
Object.assign(channelSettings, settings);
Object.assign(analyticsServices, { thinkingData: brought.thinkingData, openGravity: brought.openGravity });
fillGaps(machine);
