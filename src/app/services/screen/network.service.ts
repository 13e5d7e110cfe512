import { inject, Injectable } from '@angular/core';
import { environment } from '../../../environments/environment';
import { NativeHttp } from '../../device/native-http';
import { NetworkEvents } from '../../device/network';
import { EventsService } from './events.service';

export enum ConnectionStatusEnum {
  Online,
  Offline,
}

/** Connection status of the tablet. The tablet counts as online until it reports something else. */
@Injectable({ providedIn: 'root' })
export class NetworkService {
  networkStatus = ConnectionStatusEnum.Online;

  private readonly network = inject(NetworkEvents);
  private readonly events = inject(EventsService);
  private readonly http = inject(NativeHttp);

  /** Listens to connection changes as long as the application runs. */
  initializeNetworkEvents(): Promise<void> {
    return this.network.listen((connected) => {
      this.networkStatus = connected ? ConnectionStatusEnum.Online : ConnectionStatusEnum.Offline;
      this.events.event.next({ eventName: connected ? 'network:online' : 'network:offline' });
      // The tablet can be wrong, so send any request to the org. If the org responds, `NetworkEvents` reports a
      // connection.
      if (!connected)
        this.http.request({ method: 'GET', url: environment.sfUrl }).catch(() => undefined);
    });
  }
}
