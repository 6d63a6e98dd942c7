import { type AnalyticsService, mainAnalytics } from '#platform/analytics/mainAnalytics';
import { callApp } from '../app';

const service = (iOS: string, Android: string) =>
  ({ iOS: ['TAAnalytics', iOS], Android: ['TA/TAAnalytics', Android] }) as const;
const LOGIN = service('login:', 'login');
const PROPERTY = service('setSuperProperty:value:', 'setSuperProperties');
const TRACK = service('track:parameters:', 'trackEvent');

/** Sends events through the native app, which starts the service itself. */
mainAnalytics.service = {
  /** Asks players on iOS for permission to use the phone's advertising id. */
  start: () => void callApp({ iOS: ['NativeUtils', 'requestIDFA'] }),
  login: (uid) => void callApp(LOGIN, uid),
  setSuperProperty: (key, value) => void callApp(PROPERTY, key, String(value)),
  track: (name, parameters) => void callApp(TRACK, name, JSON.stringify(parameters)),
} satisfies AnalyticsService;
