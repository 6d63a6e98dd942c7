import '../../polyfills';
import { brought, settings } from 'virtual:publisher';
import { channelSettings } from '#platform/channelSettings';
import { analyticsServices } from '../analytics/services';
import { runtime } from '../runtime';
import { machine } from './thisMachine';
import { addMissingWebApis } from './webPolyfills';

// Sets values that other files read while they are loaded. So this file must be imported first.
runtime.game = RUNTIME;
runtime.quick = RUNTIME;
Object.assign(channelSettings, settings);
Object.assign(analyticsServices, { thinkingData: brought.thinkingData, openGravity: brought.openGravity });
addMissingWebApis(machine);
