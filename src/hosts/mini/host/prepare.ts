import { channelSettings } from '#platform/channelSettings';
import { runtime } from '../runtime';
import { fillGaps } from './standIns';

// Runs before everything else of the build is loaded.
runtime.game = RUNTIME;
runtime.quick = RUNTIME;
Object.assign(channelSettings, CHANNEL_SETTINGS);
fillGaps(RUNTIME);
