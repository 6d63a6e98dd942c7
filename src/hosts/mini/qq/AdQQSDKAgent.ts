import { registerClass } from '#framework/registry';
import { VideoAdSDKAgent } from '../ads/VideoAdSDKAgent';

@registerClass('AdQQSDKAgent')
export class AdQQSDKAgent extends VideoAdSDKAgent {}
