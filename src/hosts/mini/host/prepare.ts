import '../../polyfills';
import { brought, settings } from 'virtual:publisher';
import { channelSettings } from '#platform/channelSettings';
import { analyticsServices } from '../analytics/services';
import { runtime } from '../runtime';
import { machine } from './thisMachine';
import { addMissingWebApis } from './webPolyfills';

// Sets what the rest of the game reads when it is loaded. Must be imported first.
runtime.game = RUNTIME;
runtime.quick = RUNTIME;
Object.assign(channelSettings, settings);
Object.assign(analyticsServices, { thinkingData: brought.thinkingData, openGravity: brought.openGravity });
addMissingWebApis(machine);
