import { PromiseError } from '#framework/async/PromiseError';
import { Logger } from '#framework/host/Logger';
import { ports } from '#framework/host/ports';
import { EnErrorCode } from '#schema/apiMsg';
import { schemaOf } from '#schema/messages';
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
/** Codes of a server whose save has changed since the game has last fetched it. */
const SAVE_CHANGED_CODES: readonly (EnErrorCode | undefined)[] = [
  EnErrorCode.CODE_INVALID_SYNC_STATE,
  EnErrorCode.CODE_INVALID_USER_DATA_VERSION,
];

/**
 * Sends the requests that include the save or can change it, one at a time. The save is added directly before a request is
 * sent, so it is always current.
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

  /**
   * Resolves with the request if it succeeds. If more than four requests wait, the oldest one is cancelled.
   *
   * Without `prepareDataFn`, the save becomes the `saveData` of the message. If the message has no such field, the save
   * is uploaded first.
   */
  static async appendRequest(request: NetworkRequest, prepareDataFn?: PrepareData): Promise<NetworkRequest> {
    if (prepareDataFn || !services.save || hasSaveField(request))
      return SaveUserDataRequestQueue.append(request, prepareDataFn);
    if (!(await services.save.upload()))
      throw PromiseError.errorWith('The save could not be uploaded before the request.');
    return SaveUserDataRequestQueue.append(request, () => undefined);
  }

  private static append(request: NetworkRequest, prepareDataFn?: PrepareData): Promise<NetworkRequest> {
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
    let record: UploadRecord | undefined;
    let wasSent = false;
    let succeeded = false;
    const recordResult = () => {
      if (!wasSent) return;
      wasSent = false;
      try {
        save?.onUserDataUploadComplete(record, succeeded);
      } catch (error) {
        Logger.error(`The result of the upload with ${request.name} could not be recorded.`, error);
      }
    };
    const send = async (sent: NetworkRequest) => {
      await save?.settleLastUpload();
      sent.beforeSending = () => {
        record = prepareDataFn ? prepareDataFn(sent) : save?.signRequestWithUploadUserData(sent.getRawData(), sent);
        NetworkManager.session.reencode(sent);
        wasSent = true;
      };
      await sent.sendAsync();
    };
    try {
      await send(request).catch(async (error: unknown) => {
        if (!record || !SAVE_CHANGED_CODES.includes(request.response?.errorCode)) throw error;
        // The server has changed its save. Sends the request again with a save that contains these changes.
        save?.onUserDataUploadComplete(record, false);
        record = undefined;
        const repeated = NetworkManager.session.POST(request.cmd, request.rawData);
        await send(repeated).finally(() => {
          request.response = repeated.response;
          request.result = repeated.result;
        });
      });
      succeeded = isSaveAccepted(request);
      // The server now has the uploaded save, so its digest is stored. If the response contains another save, the hooks
      // have already handled that one.
      if (save && record && succeeded && !request.response?.takeResponsePart(EnMid.MID_NS_USER_DATA)) {
        save.userDataSnapshotMd5 = record.sign;
      }
      outcome?.resolve(request);
    } catch (error) {
      if (wasSent && !request.response) {
        recordResult();
        // The server may have granted the request. Fetches its save first, so that the caller shows what the player has.
        await save
          ?.settleLastUpload()
          .then((hasChanged) => {
            request.hasChangedSave = record !== undefined && hasChanged;
          })
          .catch((reason) => Logger.info('The server save could not be fetched yet.', reason));
      }
      outcome?.reject(error);
    }
    // Waits until the caller has applied the response, because the next save must contain these changes.
    await outcome?.promise.catch(() => {});
    if (wasSent && SaveUserDataRequestQueue.queue.length > 0) await waitForPromiseCallbacks();
    recordResult();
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

function hasSaveField({ rawData }: NetworkRequest): boolean {
  return rawData !== undefined && 'saveData' in schemaOf(rawData).field;
}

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
