import { registerClass } from '#framework/registry';
import { VideoAdSDKAgent } from '../ads/VideoAdSDKAgent';

@registerClass('AdWXSDKAgent')
export class AdWXSDKAgent extends VideoAdSDKAgent {
  protected override readonly failsOnError = true;
}
