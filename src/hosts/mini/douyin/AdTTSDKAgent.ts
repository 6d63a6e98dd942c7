/*
 * Takes rewarded videos from the publisher's library instead of the runtime, with the base class's
 * rules for loading and giving up.
 */
import { registerClass } from '#framework/classes/registry';
import type { EventParameters } from '#framework/hooks/trackEvent';
import type { VideoHost } from '../ads/VideoAd';
import { VideoAdSDKAgent } from '../ads/VideoAdSDKAgent';
import type { RuntimeError } from '../MiniGame';
import { publishing } from './Publisher';

@registerClass('AdTTSDKAgent')
export class AdTTSDKAgent extends VideoAdSDKAgent {
  protected override get host(): VideoHost {
    return publishing.sdk;
  }

  /**
   * Leaves out `errCode`, which the base class would send with the suffix `_incentive`.
   */
  protected override errorEvent({ errMsg = '' }: RuntimeError): EventParameters {
    return { errMsg, type: 'onError', fail_count: this.loadCount };
  }
}
