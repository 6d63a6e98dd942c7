/*
 * Adapts the shared `playMarks` to the butterfly event through a controller lookup.
 */
import { Entry } from '#framework/Entry';
import { playMarks } from '../collecting/playMarks';

export const play = playMarks(() => Entry.getController('ButterFlyController'));
