import type { Scene } from '../../server/models/scene';

/** Its message is for the user. */
export class LoadFailure extends Error {
  constructor(
    message: string,
    /** The code that opens the model has lived for too long. */
    readonly isExpired = false,
  ) {
    super(message);
  }
}

/** A large model takes minutes on a weak signal: only silence means that the network is gone. */
const LONGEST_SILENCE_MS = 30_000;

/** Phones open a package as a file, where `fetch` is refused. */
export const loadScene = (address: string, onBytes: (count: number) => void): Promise<Scene> =>
  new Promise((resolve, reject) => {
    const request = new XMLHttpRequest();
    let timer = 0;
    const listen = () => {
      window.clearTimeout(timer);
      timer = window.setTimeout(() => request.abort(), LONGEST_SILENCE_MS);
    };
    request.open('GET', address);
    request.responseType = 'json';
    request.onprogress = ({ loaded }) => {
      listen();
      onBytes(loaded);
    };
    request.onload = () => {
      if (request.response?.elements) resolve(request.response);
      else
        reject(
          new LoadFailure(
            request.response?.message ?? '加载模型失败',
            request.status === 403 && !!request.response,
          ),
        );
    };
    request.onerror = () => reject(new LoadFailure('网络不畅，请稍后重试'));
    request.onabort = request.onerror;
    request.ontimeout = request.onerror;
    request.onloadend = () => window.clearTimeout(timer);
    request.send();
    listen();
  });
