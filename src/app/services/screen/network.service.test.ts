import { TestBed } from '@angular/core/testing';
import { useOrg } from '../../../testing/org';
import { NetworkEvents } from '../../device/network';
import { ConnectionStatusEnum, NetworkService } from './network.service';

describe('NetworkService', () => {
  const org = useOrg();

  it('counts the tablet as online if a server responds, until the tablet reports a change', async () => {
    const service = TestBed.inject(NetworkService);
    await service.initializeNetworkEvents();
    const statusAfter = (connected: boolean, connectionType: 'wifi' | 'none') => {
      TestBed.inject(NetworkEvents).noteStatus({ connected, connectionType });
      return service.networkStatus;
    };
    const { Online, Offline } = ConnectionStatusEnum;
    await org.answer('token', { drop: true, times: 1 });
    expect(statusAfter(false, 'wifi')).toBe(Offline);
    await vi.waitFor(async () => expect(await org.client.requests()).toHaveLength(1));
    expect(statusAfter(false, 'wifi')).toBe(Offline);
    await vi.waitFor(() => expect(service.networkStatus).toBe(Online));
    // Android repeats its report whenever the strength of the signal changes.
    expect(statusAfter(false, 'wifi')).toBe(Online);

    await org.client.clearRequests();
    // The response to an earlier request can arrive after the tablet has lost its network.
    expect(statusAfter(false, 'none')).toBe(Offline);
    await org.waitForResponses();
    expect(service.networkStatus).toBe(Offline);
    expect(statusAfter(true, 'wifi')).toBe(Online);
  });
});
