/*
 * Adapts the shared video advertisement agent to WeChat by setting `failsOnError` to true.
 */
import { registerClass } from '#framework/classes/registry';
import { VideoAdSDKAgent } from '../ads/VideoAdSDKAgent';

@registerClass('AdWXSDKAgent')
export class AdWXSDKAgent extends VideoAdSDKAgent {
  protected override readonly failsOnError = true;
}
