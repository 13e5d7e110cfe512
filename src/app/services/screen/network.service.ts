import { inject, Injectable } from '@angular/core';
import { NetworkEvents } from '../../device/network';
import { EventsService } from './events.service';

export enum ConnectionStatusEnum {
  Online,
  Offline,
}

/** Whether the tablet has a connection. It counts as connected until it says otherwise. */
@Injectable({ providedIn: 'root' })
export class NetworkService {
  networkStatus = ConnectionStatusEnum.Online;

  private readonly network = inject(NetworkEvents);
  private readonly events = inject(EventsService);

  /** Listens from the start of the application to its end. */
  initializeNetworkEvents(): Promise<void> {
    return this.network.listen((connected) => {
      this.networkStatus = connected ? ConnectionStatusEnum.Online : ConnectionStatusEnum.Offline;
      this.events.event.next({ eventName: connected ? 'network:online' : 'network:offline' });
    });
  }
}
