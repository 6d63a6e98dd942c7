import { Logger } from '#framework/Logger';
import { PromiseError } from '#framework/PromiseError';
import { ports } from '#framework/ports';
import { EnMid } from '#schema/pb';
import { NetworkManager } from './NetworkManager';
import type { NetworkRequest } from './NetworkRequest';
import { services, type UploadRecord } from './ports';

/** Puts the save into a request at the last moment. */
export type PrepareData = (request: NetworkRequest) => UploadRecord | undefined;

interface QueuedRequest {
  readonly request: NetworkRequest;
  readonly prepareDataFn: PrepareData | undefined;
}

interface Outcome {
  readonly promise: Promise<NetworkRequest>;
  readonly resolve: (request: NetworkRequest) => void;
  readonly reject: (error: unknown) => void;
}

const MAX_WAITING_REQUESTS = 4;

/**
 * Sends, one at a time, the requests that the server grants on the player's save; each leaves with the save as it is
 * at that moment. It is the only way by which the save reaches the server. What never leaves is not prepared either: each
 * time the save gets a new version, and an old one that only asks would win over what is played on another device.
 */
export class SaveUserDataRequestQueue {
  private static readonly queue: QueuedRequest[] = [];
  private static readonly lookup = new Map<NetworkRequest, Outcome>();
  private static processingRequest: NetworkRequest | undefined;

  static get isProcessing(): boolean {
    return SaveUserDataRequestQueue.processingRequest !== undefined;
  }

  static get isFull(): boolean {
    return SaveUserDataRequestQueue.queue.length > MAX_WAITING_REQUESTS;
  }

  /** Resolves with the request when it succeeded. When too many wait, the oldest is dropped. */
  static appendRequest(request: NetworkRequest, prepareDataFn?: PrepareData): Promise<NetworkRequest> {
    const outcome = newOutcome();
    SaveUserDataRequestQueue.lookup.set(request, outcome);
    SaveUserDataRequestQueue.queue.push({ request, prepareDataFn });
    while (SaveUserDataRequestQueue.isFull) SaveUserDataRequestQueue.dropOldest();
    SaveUserDataRequestQueue.processNext();
    return outcome.promise;
  }

  private static dropOldest(): void {
    const dropped = SaveUserDataRequestQueue.queue.shift();
    if (!dropped) return;
    dropped.request.cancel();
    SaveUserDataRequestQueue.takeOutcome(dropped.request)?.reject(PromiseError.errorWith('Request cancelled.'));
  }

  private static processNext(): void {
    if (SaveUserDataRequestQueue.isProcessing) return;
    const item = SaveUserDataRequestQueue.queue.shift();
    if (!item) return;
    SaveUserDataRequestQueue.processingRequest = item.request;
    void SaveUserDataRequestQueue.process(item, SaveUserDataRequestQueue.takeOutcome(item.request));
  }

  private static async process({ request, prepareDataFn }: QueuedRequest, outcome: Outcome | undefined): Promise<void> {
    const { save } = services;
    const upload: { record?: UploadRecord | undefined } = {};
    let succeeded = false;
    let isNextWaiting = false;
    request.beforeSending = () => {
      upload.record = prepareDataFn
        ? prepareDataFn(request)
        : save?.signRequestWithUploadUserData(request.getRawData(), request);
      NetworkManager.session.reencode(request);
    };
    try {
      await request.sendAsync();
      isNextWaiting = SaveUserDataRequestQueue.queue.length > 0;
      succeeded = isSaveAccepted(request);
      const { record } = upload;
      // With a save in the reply, the digest of that save already counts.
      if (save && record && succeeded && !request.response?.takeResponsePart(EnMid.MID_NS_USER_DATA)) {
        save.userDataSnapshotMd5 = record.sign;
      }
      outcome?.resolve(request);
    } catch (error) {
      outcome?.reject(error);
    }
    // Whoever asked goes on first.
    await outcome?.promise.catch(() => {});
    try {
      if (upload.record) save?.onUserDataUploadComplete(upload.record, succeeded);
    } catch (error) {
      Logger.error(`The outcome of ${request.name} could not be noted.`, error);
    }
    // A save that has waited shall hold the card, and no longer the box that it came from.
    if (isNextWaiting) await waitForPromiseCallbacks();
    SaveUserDataRequestQueue.processingRequest = undefined;
    SaveUserDataRequestQueue.processNext();
  }

  private static takeOutcome(request: NetworkRequest): Outcome | undefined {
    const outcome = SaveUserDataRequestQueue.lookup.get(request);
    SaveUserDataRequestQueue.lookup.delete(request);
    return outcome;
  }
}

/** Timers come when no promise has anything left to do: the answer has reached whoever asked, and he has used it. */
const waitForPromiseCallbacks = (): Promise<void> => new Promise((resolve) => ports.clock.after(0, resolve));

/** A reply can grant the request and refuse the save that came with it. */
function isSaveAccepted({ response }: NetworkRequest): boolean {
  return response?.takeResponsePart(EnMid.MID_NS_USER_SAVE_DATA)?.isSuccess ?? true;
}

function newOutcome(): Outcome {
  let resolve: Outcome['resolve'] = () => {};
  let reject: Outcome['reject'] = () => {};
  const promise = new Promise<NetworkRequest>((onSuccess, onFailure) => {
    resolve = onSuccess;
    reject = onFailure;
  });
  return { promise, resolve, reject };
}
