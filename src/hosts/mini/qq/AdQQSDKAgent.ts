/*
 * Shows video ads on QQ with the inherited behaviour unchanged.
 */
import { registerClass } from '#framework/classes/registry';
import { VideoAdSDKAgent } from '../ads/VideoAdSDKAgent';

@registerClass('AdQQSDKAgent')
export class AdQQSDKAgent extends VideoAdSDKAgent {}
