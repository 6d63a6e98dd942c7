import type { EnMid, NsMessage } from '#schema/pb';
import { NetworkResponse } from './NetworkResponse';
import type { SocketRequest } from './SocketRequest';
import { SocketResponse } from './SocketResponse';

/** Decodes messages from the server room. */
export class ColyseusResponseSerialization {
  serialize(_request: SocketRequest, response: NetworkResponse): SocketResponse {
    return SocketResponse.from(response);
  }

  /** `cmd` is the id of the answered request. It is undefined if no request waits for this message, as for a push. */
  httpResponse(reply: NsMessage, cmd?: EnMid): NetworkResponse {
    return cmd ? NetworkResponse.parseMessage(cmd, reply, true) : NetworkResponse.from(reply);
  }
}
