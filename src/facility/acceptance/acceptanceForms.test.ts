/*
 * Takes one delivery through its acceptance on a test server, first as the supervisor and then as
 * the owner, with a fault put into the first request of each. Both say the same, so a retry has to
 * tell its own step from that of the other party. The cases run against three kinds of server, and
 * the state of the bill is read back after each step.
 */
import { getFacilityAcceptances, getFacilityDetail } from '@/api/facility';
import { Attempt } from '@/forms/Attempt';
import { freshServer } from '../../../server/testServer';
import { sendAcceptance } from './acceptanceForms';

const server = freshServer();

describe.each([{}, { ignoresRepeatKeys: true }, { isPlain: true }])('with a server of the kind %j', kind => {
  beforeEach(() => server.control('settings', kind));

  it.each<[string, object]>([
    ['never arrived', { drop: true }],
    ['lost its answer', { status: 502, afterStore: true }],
    ['was answered by a gateway', { status: 403, body: '<html>', afterStore: true }],
  ])(
    'takes the step of each party once, though they say the same, when a request %s',
    async (_name, fault) => {
      await server.enter('supervisor');
      const { data } = await getFacilityAcceptances(1001, 0, 1, { qcState: ['unaccept'] });
      const [{ id, ...bill }] = data.content;
      const files = bill.files ?? [];
      // Both parties send this one draft, with the photos that the bill already has, so the
      // content alone can't tell the two steps apart.
      const draft = { description: '', certificationFiles: files, sceneFiles: files, needTest: false };
      for (const [username, acceptanceType, qcState] of [
        ['supervisor', 'JLDW', 'unconfirm'],
        ['owner', 'JSDW', 'accepted'],
      ]) {
        await server.enter(username);
        const attempt = new Attempt();
        // Both calls of send share the attempt of this party, which makes the second call a repeat
        // of the first and not a new step.
        const send = () => sendAcceptance({ id, acceptanceType }, draft, true, attempt);
        await server.control('faults', {
          method: 'POST',
          path: `/quality/1001/facilityAcceptances/${id}`,
          times: 1,
          ...fault,
        });
        await expect(send()).rejects.toThrow();
        expect(await send()).toMatchObject({ hasOldContent: false });
        const bill = (await getFacilityDetail(1001, id)).data;
        // The state moves on by one step for each party: from unaccept to unconfirm, then to
        // accepted.
        expect(bill?.acceptanceInfo.qcState).toBe(qcState);
      }
    },
  );
});
