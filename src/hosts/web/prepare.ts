import '../polyfills';
import { brought, settings } from 'virtual:publisher';
import { mainAnalytics } from '#platform/analytics/mainAnalytics';
import { channelSettings } from '#platform/channelSettings';

// Runs before everything else of the page is loaded.
Object.assign(channelSettings, settings);
if (brought.events) mainAnalytics.service = brought.events;
