/*
 * Registers a controller for `LevelInfoView` that adds no behaviour of its own to
 * `BaseViewController`.
 */
import { registerClass } from '#framework/classes/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { LevelInfoView } from './LevelInfoView';

@registerClass('LevelInfoViewController')
export class LevelInfoViewController extends BaseViewController<LevelInfoView> {}
