import { inject, Injectable, NgZone } from '@angular/core';
import { Network, type ConnectionStatus } from '@capacitor/network';

/** Finds out whether the tablet has a connection, from its own reports and from the responses of servers. */
@Injectable({ providedIn: 'root' })
export class NetworkEvents {
  private readonly zone = inject(NgZone);
  private onChange?: (connected: boolean) => void;
  private lastStatus?: ConnectionStatus;
  /** Whether the tablet has a network, but thinks that the network has no connection to the internet. */
  private isDoubtful = false;

  /** Calls `onChange` whenever the tablet loses or regains its connection. */
  async listen(onChange: (connected: boolean) => void): Promise<void> {
    this.onChange = onChange;
    this.lastStatus = await Network.getStatus();
    await Network.addListener('networkStatusChange', (status) => this.noteStatus(status));
  }

  /**
   * Handles a report of the tablet. Android repeats its report whenever the strength of the signal changes. Ignores
   * such repetitions, unless it is still doubtful whether there is a connection.
   */
  noteStatus(status: ConnectionStatus): void {
    const { connected, connectionType } = status;
    const last = this.lastStatus;
    this.lastStatus = status;
    const isRepeated = connected === last?.connected && connectionType === last.connectionType;
    if (isRepeated && !this.isDoubtful) return;
    this.isDoubtful = !connected && connectionType !== 'none';
    this.update(connected);
  }

  /**
   * Handles a response of any server. It shows that there is a connection, even if the tablet thinks otherwise.
   * Android does so if the network blocks its own check of the connection, as the firewalls of companies do.
   */
  noteResponse(): void {
    if (!this.isDoubtful) return;
    this.isDoubtful = false;
    this.update(true);
  }

  private update(connected: boolean): void {
    // The plug-in reports changes outside Angular's zone. Enter the zone, because the screen would not update
    // otherwise.
    this.zone.run(() => this.onChange?.(connected));
  }
}
