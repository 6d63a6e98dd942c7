import { type AnalyticsService, mainAnalytics } from '#platform/analytics/mainAnalytics';
import { callApp } from '../app';

const service = (iOS: string, Android: string) =>
  ({ iOS: ['TAAnalytics', iOS], Android: ['TA/TAAnalytics', Android] }) as const;
const LOGIN = service('login:', 'login');
const PROPERTY = service('setSuperProperty:value:', 'setSuperProperties');
const TRACK = service('track:parameters:', 'trackEvent');

/** Sends events through the native app. Has no `start`, because the app starts the service itself. */
mainAnalytics.service = {
  login: (uid) => void callApp(LOGIN, uid),
  setSuperProperty: (key, value) => void callApp(PROPERTY, key, String(value)),
  track: (name, parameters) => void callApp(TRACK, name, JSON.stringify(parameters)),
} satisfies AnalyticsService;
