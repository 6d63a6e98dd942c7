import type { Machine } from '../Machine';

/** Returns the runtime itself: `Machine` has the calls of WeChat, and QQ and Douyin offer the same ones. */
export const openMachine = (runtime: Machine): Machine => runtime;
