import type { EnMid, NsMessage } from '#schema/pb';
import { NetworkResponse } from './NetworkResponse';
import type { SocketRequest } from './SocketRequest';
import { SocketResponse } from './SocketResponse';

/** Reads what comes from the room. */
export class ColyseusResponseSerialization {
  serialize(_request: SocketRequest, response: NetworkResponse): SocketResponse {
    return SocketResponse.from(response);
  }

  /** With the id of a request its refusal counts; a push has none. */
  httpResponse(reply: NsMessage, cmd?: EnMid): NetworkResponse {
    return cmd ? NetworkResponse.parseMessage(cmd, reply, true) : NetworkResponse.from(reply);
  }
}
