import { Logger } from '#framework/host/Logger';
import type { UploadRequest } from '#net/ports';
import type * as pb from '#schema/pb';
import { LocalSaveWriter } from '../local/LocalSaveWriter';
import type { UserDataModel } from '../UserDataModel';
import type { PendingRequests } from './PendingRequests';
import { SaveRefusals } from './SaveRefusals';
import type { SaveServer } from './SaveServer';
import { SaveUploads } from './SaveUploads';
import type { UploadInfos } from './UploadInfos';

/** The static members of `PlayerManager` that `SaveSync` uses. */
interface SaveSyncContext {
  readonly server: SaveServer | undefined;
  readonly userDataSnapshotMd5: string;
  readonly requests: PendingRequests;
  sync(): void;
  forceSync(): void;
}

/** Writes the save to this device and uploads it. After `isStopped` was set, it does neither until the game restarts. */
export class SaveSync {
  isStopped = false;
  /** True while `uploadChanges` waits for the server. */
  isUploading = false;
  readonly uploads: SaveUploads;
  private readonly refusals = new SaveRefusals();
  private readonly localSaveWriter: LocalSaveWriter;
  /** True if the game has saved during an upload. If that upload succeeds, the changes are uploaded next. */
  private hasWaitingChanges = false;

  constructor(
    private readonly save: UserDataModel,
    private readonly context: SaveSyncContext,
    /** True if the player can get the server save after a restart. */
    canRestoreFromServer: () => boolean,
  ) {
    this.uploads = new SaveUploads(save);
    this.localSaveWriter = new LocalSaveWriter(
      () => this.writeChanges(),
      () => {
        if (save.hasUnsentChanges(save.getSyncData())) context.sync();
      },
      canRestoreFromServer,
    );
  }

  /** Starts to write the local save every few seconds. */
  startWriting(): void {
    this.localSaveWriter.start();
  }

  stopWriting(): void {
    this.localSaveWriter.stop();
  }

  /** Writes and uploads the save under a new version. Without `forced`, does nothing if the save has not changed. */
  writeAndUpload({ forced }: { forced: boolean }): void {
    if (this.isStopped) return;
    const sync = this.save.getSyncData();
    if (!forced && !sync.dirty) {
      Logger.info('Clean data, no need to sync.');
      return;
    }
    Logger.info('Dirty sync user data.');
    this.save.playerData.increaseVersion();
    this.localSaveWriter.recordResult(this.save.synchronize2(sync));
    if (forced) void this.uploadChanges();
    else void Promise.resolve().then(() => this.uploadChanges());
  }

  /** Writes the local save if it has changed. Returns false if saving has stopped. */
  writeIfChanged(): boolean {
    if (this.isStopped) return false;
    this.localSaveWriter.recordResult(this.writeChanges());
    return true;
  }

  /** Writes and uploads the save if it has changed. Returns false if the server has not accepted everything. */
  async upload(): Promise<boolean> {
    return this.writeIfChanged() && (this.uploads.isUpToDate || this.send());
  }

  /** Uploads what has changed. If an upload is running, the changes are sent after it has succeeded. */
  async uploadChanges(): Promise<void> {
    if (this.isStopped) return;
    if (this.isUploading) {
      this.hasWaitingChanges = true;
      return;
    }
    this.isUploading = true;
    try {
      const isAccepted = await this.send(this.localSaveWriter.isFull);
      if (this.hasWaitingChanges && isAccepted) this.context.sync();
    } finally {
      this.isUploading = false;
      this.hasWaitingChanges = false;
    }
  }

  /**
   * Uploads the whole save, and stops saving if this succeeds. `change` runs before the upload, `undo` after a failure.
   * Returns false after a failure.
   */
  async uploadAndStop(change = (): void => {}, undo = (): void => {}): Promise<boolean> {
    const { server, requests } = this.context;
    if (!server || this.isStopped) return false;
    const endRequest = requests.begin();
    let succeeded = false;
    try {
      this.uploads.resendAllParts();
      change();
      ({ succeeded } = await server.uploadSave((request) => this.fillUpload(request)));
      if (succeeded) this.isStopped = true;
      else undo();
    } finally {
      endRequest();
    }
    if (!succeeded) this.context.forceSync();
    return succeeded;
  }

  /** Adds the save to a request, as `saveData` of its message. Called directly before the request is sent. */
  addSaveTo(message: unknown, request: UploadRequest): UploadInfos {
    const { infos, saveData } = this.createUpload(request);
    Object.assign(message as object, { saveData });
    return infos;
  }

  /** Returns false if the server has not accepted the save. */
  private async send(urgent = false): Promise<boolean> {
    const outcome = await this.context.server?.uploadSave((request) => this.fillUpload(request), urgent);
    if (outcome) this.refusals.handleOutcome(outcome);
    return outcome?.succeeded ?? false;
  }

  private fillUpload(request: UploadRequest): UploadInfos {
    const { infos, saveData } = this.createUpload(request);
    Object.assign(request.rawData as object, saveData);
    return infos;
  }

  private createUpload(request: UploadRequest): { infos: UploadInfos; saveData: pb.NcUserSaveData } {
    if (this.isStopped) throw new Error('The request needs the save, but this page has stopped saving.');
    const infos = this.uploads.createInfos(this.context.userDataSnapshotMd5);
    return { infos, saveData: this.uploads.createMessage(infos, request) };
  }

  /** Writes the local save if it has changed. Returns false if the storage is full. */
  private writeChanges(): boolean {
    const sync = this.save.getSyncData();
    if (this.isStopped || (!this.save.hasUnwrittenChanges(sync) && !this.localSaveWriter.isFull)) return true;
    this.uploads.raiseAboveServerVersion();
    return this.save.synchronize2(sync);
  }
}
