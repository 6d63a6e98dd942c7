import '../polyfills';
import { brought, settings } from 'virtual:publisher';
import { mainAnalytics } from '#platform/analytics/mainAnalytics';
import { channelSettings } from '#platform/channelSettings';

// Sets what the rest of the game reads when it is loaded. Must be imported first.
Object.assign(channelSettings, settings);
if (brought.events) mainAnalytics.service = brought.events;
