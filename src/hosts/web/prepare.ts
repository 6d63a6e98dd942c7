import '../polyfills';
import { brought, settings } from 'virtual:publisher';
import { mainAnalytics } from '#platform/analytics/mainAnalytics';
import { channelSettings } from '#platform/channelSettings';

// Adds the settings of this build before other modules read them.
Object.assign(channelSettings, settings);
if (brought.events) mainAnalytics.service = brought.events;
