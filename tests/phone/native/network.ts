import type { Device, Host, Reply, Request } from './device';
import { NativeError, SharedObject } from './expoModule';

export const networkState = ({ isOnline }: Device) => ({
  type: isOnline ? 'WIFI' : 'NONE',
  isConnected: isOnline,
  isInternetReachable: isOnline,
});

/** Plays the native code behind `fetch`. */
export function createNetwork({ send, device }: Host) {
  class NativeResponse extends SharedObject {
    reply?: Reply;
    get status() {
      return this.reply?.status ?? -1;
    }
    text = async () => this.reply!.body.toString();
  }
  class NativeRequest extends SharedObject {
    cancel = () => {};
    constructor(private readonly response: NativeResponse) {
      super();
    }
    async start(url: string, request: Request, body: Request['body']) {
      if (!device.isOnline) throw new NativeError('ERR_FETCH', 'No signal');
      const { reply, cancel } = send(url, { ...request, body });
      this.cancel = cancel;
      this.response.reply = await reply.catch((error) => {
        throw new NativeError('ERR_FETCH', String(error));
      });
    }
  }
  return {
    ExpoFetchModule: { NativeResponse, NativeRequest },
    ExpoNetwork: {
      getNetworkStateAsync: async () => networkState(device),
    },
  };
}
