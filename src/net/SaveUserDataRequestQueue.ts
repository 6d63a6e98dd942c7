import { PromiseError } from '#framework/async/PromiseError';
import { Logger } from '#framework/host/Logger';
import { ports } from '#framework/host/ports';
import { EnMid } from '#schema/pb';
import { NetworkManager } from './NetworkManager';
import type { NetworkRequest } from './NetworkRequest';
import { services, type UploadRecord } from './ports';

/** Adds the save to a request, directly before it is sent. */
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
 * Sends the requests that include the save, one at a time. The save is added directly before a request is sent, so it
 * is always current.
 *
 * Never add the save to a request that will not be sent, because this can raise the version of the save. An old save
 * could then look newer than progress from another device, and replace it.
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

  /** Resolves with the request if it succeeds. If more than four requests wait, the oldest one is cancelled. */
  static appendRequest(request: NetworkRequest, prepareDataFn?: PrepareData): Promise<NetworkRequest> {
    const outcome = newOutcome();
    SaveUserDataRequestQueue.lookup.set(request, outcome);
    SaveUserDataRequestQueue.queue.push({ request, prepareDataFn });
    while (SaveUserDataRequestQueue.isFull) SaveUserDataRequestQueue.cancelOldest();
    SaveUserDataRequestQueue.processNext();
    return outcome.promise;
  }

  private static cancelOldest(): void {
    const oldest = SaveUserDataRequestQueue.queue.shift();
    if (!oldest) return;
    oldest.request.cancel();
    SaveUserDataRequestQueue.takeOutcome(oldest.request)?.reject(PromiseError.errorWith('Request cancelled.'));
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
      // The server now has the uploaded save, so its digest is stored. If the response contains another save, the hooks
      // have already handled that one.
      if (save && record && succeeded && !request.response?.takeResponsePart(EnMid.MID_NS_USER_DATA)) {
        save.userDataSnapshotMd5 = record.sign;
      }
      outcome?.resolve(request);
    } catch (error) {
      outcome?.reject(error);
    }
    // Continues after the caller has received the result.
    await outcome?.promise.catch(() => {});
    try {
      if (upload.record) save?.onUserDataUploadComplete(upload.record, succeeded);
    } catch (error) {
      Logger.error(`The result of the upload with ${request.name} could not be recorded.`, error);
    }
    // Waits until the caller has applied this response, because the next save must contain these changes.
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

/** Resolves when all pending promise callbacks have run. Uses a timer, because timers run after them. */
const waitForPromiseCallbacks = (): Promise<void> => new Promise((resolve) => ports.clock.after(0, resolve));

/** False if the server has refused the save. The server can refuse the save and still grant the request. */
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
