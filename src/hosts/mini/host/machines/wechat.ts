import type { Machine } from '../Machine';

/**
 * Returns the runtime unchanged, because `Machine` describes the functions of WeChat, and QQ and Douyin offer the same
 * ones.
 */
export const openMachine = (runtime: Machine): Machine => runtime;
