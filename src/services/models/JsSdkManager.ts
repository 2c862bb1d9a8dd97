import { VIZMORA_URL } from '@/core/config';
import { DirManager } from '@/offline/DirManager';
import { downloadFile } from '@/offline/downloadFile';
import { safePathPart } from '@/offline/safePathPart';
import { http } from '@/platform/http';
import { unzip } from '@/platform/unzip';

/** Fetches the viewing platform's own scripts. What fails, fails without a word: models open without them. */
export class JsSdkManager {
  /** Scripts run in the viewer page, so only what the platform itself has sent is unpacked. */
  private archives = new Set<string>();

  constructor(private platformUrl = VIZMORA_URL) {}

  /** Calls back with what the platform says of its newest package. */
  async getJssdkVersion(callback: (sdk: unknown) => void): Promise<void> {
    const { href } = new URL('/api/console/offlineJsSDK/latest', this.platformUrl);
    const answer = await http
      .request(href, {})
      .then(response => response.json())
      .catch(() => null);
    if (answer?.data) callback(answer.data);
  }

  private isOwnAddress(address: string): boolean {
    const { protocol, origin } = new URL(address);
    return protocol === 'https:' && origin === new URL(this.platformUrl).origin && !!this.getName(address);
  }

  async download(address: string, done: (archive: string) => void): Promise<void> {
    const archive = this.getDownloadDest(address);
    try {
      if (!this.isOwnAddress(address)) return;
      await downloadFile({ url: address, to: archive, everyPercent: 10 }).promise;
    } catch {
      return;
    }
    this.archives.add(archive);
    done(archive);
  }

  async unzipJssdk(archive: string, folder: string): Promise<void> {
    if (folder && this.archives.has(archive)) await unzip(archive, folder).catch(() => undefined);
  }

  /** Called after each package, whose page needs none of these scripts today. */
  copyJsSdkToPath(_packageFolder: string): void {}

  getDownloadDest(address: string): string {
    return `${new DirManager().getProjectPath()}/${this.getName(address)}`;
  }

  getName(address: string): string {
    return safePathPart(address.split('?')[0].split('/').at(-1) ?? '');
  }
}
