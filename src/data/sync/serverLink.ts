import { create } from '@bufbuild/protobuf';
import { NetworkManager } from '#net/NetworkManager';
import { SaveUserDataRequestQueue } from '#net/SaveUserDataRequestQueue';
import * as pb from '#schema/pb';
import type { SaveServer, UploadOutcome } from './SaveServer';

/** Sends the requests of src/data to the game server. */
export const serverLink: SaveServer = {
  async uploadSave(prepare, urgent = false): Promise<UploadOutcome> {
    const request = NetworkManager.session.POST(pb.EnMid.MID_NC_USER_SAVE_DATA, create(pb.NcUserSaveDataSchema));
    request.passesPause = urgent;
    try {
      await SaveUserDataRequestQueue.appendRequest(request, prepare);
    } catch {
      const code = request.response?.errorCode;
      return { succeeded: false, code, message: request.response?.errorMessage() };
    }
    const part = request.response?.takeResponsePart(pb.EnMid.MID_NS_USER_SAVE_DATA);
    return { succeeded: part?.isSuccess ?? true, code: part?.code, message: part?.serverMessage };
  },

  /**
   * Sends the request without the hooks of src/net, because they would apply the fetched save immediately. The caller
   * must first choose which save is used.
   * The request is also sent while the session is paused, because uploads after a reconnect wait for the result.
   */
  async fetchSave(): Promise<pb.NsUserData | undefined> {
    const { room } = NetworkManager.session;
    if (!room) throw new Error('The save cannot be fetched, because there is no connection to the server room.');
    const request = room.createRequest(pb.EnMid.MID_NC_USER_DATA);
    request.passThroughIfSessionPause = true;
    const { HTTPResponse } = await room.send(request);
    return HTTPResponse?.takeResponsePart(pb.NsUserDataSchema)?.content;
  },

  async fetchConfig(): Promise<pb.NsGameConfig | undefined> {
    const request = NetworkManager.session.POST(pb.EnMid.MID_NC_GAME_CONFIG);
    await request.sendAsync();
    return request.response?.takeResponsePart(pb.NsGameConfigSchema)?.content;
  },

  setAccount(userId: string, token: string): void {
    NetworkManager.session.setAccount(userId, token);
  },
};
