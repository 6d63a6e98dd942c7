import '../polyfills';
import { brought, settings } from 'virtual:publisher';
import { mainAnalytics } from '#platform/analytics/mainAnalytics';
import { channelSettings } from '#platform/channelSettings';

// Other modules read these settings, so this file must be imported first.
Object.assign(channelSettings, settings);
if (brought.events) mainAnalytics.service = brought.events;
