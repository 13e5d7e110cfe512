import { TestBed } from '@angular/core/testing';
import { useOrg } from '../../../testing/org';
import { NetworkEvents } from '../../device/network';
import { HttpService } from '../org/http.service';
import { ConnectionStatusEnum, NetworkService } from './network.service';

describe('NetworkService', () => {
  useOrg();

  it('counts the tablet as online if a server has responded, until the tablet reports a change', async () => {
    const service = TestBed.inject(NetworkService);
    await service.initializeNetworkEvents();
    const statusAfter = (connected: boolean, connectionType: 'wifi' | 'none') => {
      TestBed.inject(NetworkEvents).noteStatus({ connected, connectionType });
      return service.networkStatus;
    };
    const { Online, Offline } = ConnectionStatusEnum;
    expect(statusAfter(false, 'wifi')).toBe(Offline);
    await TestBed.inject(HttpService).get('SELECT Id FROM Account');
    expect(service.networkStatus).toBe(Online);
    // Android repeats its report whenever the strength of the signal changes.
    expect(statusAfter(false, 'wifi')).toBe(Online);

    // The response to an earlier request can arrive after the tablet has lost its network.
    expect(statusAfter(false, 'none')).toBe(Offline);
    await TestBed.inject(HttpService).get('SELECT Id FROM Account');
    expect(service.networkStatus).toBe(Offline);
    expect(statusAfter(true, 'wifi')).toBe(Online);
  });
});
