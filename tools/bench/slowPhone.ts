import type { BrowserContext, Page, Request } from 'playwright-core';

const ROUND_TRIP_MS = 300;
const BYTES_PER_MS = 1_500_000 / 8 / 1000;
const SLOWER = 6;

/** A cheap phone on a building site: a slow processor, and a thin line to a server far away. */
export const slowDown = async (page: Page): Promise<void> => {
  const tools = await page.context().newCDPSession(page);
  const throughput = BYTES_PER_MS * 1000;
  await tools.send('Network.enable');
  await tools.send('Network.emulateNetworkConditions', {
    offline: false,
    latency: ROUND_TRIP_MS,
    downloadThroughput: throughput,
    uploadThroughput: throughput,
  });
  await tools.send('Emulation.setCPUThrottlingRate', { rate: SLOWER });
};

interface Asked {
  path: string;
  begin: number;
  end: number;
  bytes: number;
}

const measure = async (request: Request): Promise<Asked> => {
  const { startTime, responseEnd } = request.timing();
  const { requestBodySize, responseBodySize } = await request.sizes();
  const { pathname, search } = new URL(request.url());
  return {
    path: pathname + search,
    begin: startTime,
    end: startTime + responseEnd,
    bytes: requestBodySize + responseBodySize,
  };
};

/** What a road can't do without, by the start of its path: each list has to wait for the answers of the one before. */
export type Needs = string[][];

interface Road {
  name: string;
  needs: Needs;
  begin: number;
  end: number;
}

/** How many came one after the other, each begun when the one before had its answer. */
const countRounds = (asked: Asked[]) => {
  let rounds = 0;
  let answered = 0;
  for (const { begin, end } of [...asked].sort((a, b) => a.end - b.end)) {
    if (begin < answered) continue;
    rounds += 1;
    answered = end;
  }
  return rounds;
};

const sumBytes = (asked: Asked[]) => asked.reduce((sum, { bytes }) => sum + bytes, 0);
const seconds = (ms: number) => `${(ms / 1000).toFixed(1)} s`;
const load = (rounds: number, bytes: number) => `${rounds} round trips and ${Math.round(bytes / 1000)} kB`;

const describe = ({ name, needs, begin, end }: Road, all: Asked[]): string => {
  const asked = all.filter(request => request.end > begin && request.begin < end);
  const needed = needs.flat().flatMap(start => asked.find(({ path }) => path.startsWith(start)) ?? []);
  const floor = needs.length * ROUND_TRIP_MS + sumBytes(needed) / BYTES_PER_MS;
  const ours = load(countRounds(asked), sumBytes(asked));
  return `${name}: ${seconds(end - begin)} against ${seconds(floor)} (${ours} against ${load(needs.length, sumBytes(needed))})`;
};

/** Notes how long each road through the app takes, and what the server is asked for on the way. */
export class Roads {
  private requests: Promise<Asked>[] = [];
  private roads: Road[] = [];

  constructor(context: BrowserContext) {
    context.on('requestfinished', request => {
      // What the app keeps for later, and what it has on the device, takes nothing of the line.
      const isOnDevice = request.serviceWorker() || !request.url().startsWith('http');
      if (!isOnDevice) this.requests.push(measure(request));
    });
  }

  async go(name: string, needs: Needs, travel: () => Promise<unknown>): Promise<void> {
    const begin = Date.now();
    await travel();
    this.roads.push({ name, needs, begin, end: Date.now() });
  }

  async print(): Promise<void> {
    const asked = await Promise.all(this.requests);
    for (const road of this.roads) console.log(describe(road, asked));
  }
}
