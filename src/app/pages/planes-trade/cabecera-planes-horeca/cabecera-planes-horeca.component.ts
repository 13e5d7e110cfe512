import { Component, inject, input } from '@angular/core';
import { lookup } from '../../../services/data/lookup';
import { UserDataService } from '../../../services/data/user-data.service';
import type { ObjetoHorecaCabecera } from '../../../services/trade/trade-answers';

/**
 * Header with the name of the signed-in sales manager. It also shows whether the trade-marketing service has
 * current data about the manager's position in the sales force.
 */
@Component({
  selector: 'app-cabecera-planes-horeca',
  template: `
    <dl class="fact">
      <dt>Gestor Comercial:</dt>
      <dd>{{ user()?.Name }}</dd>
    </dl>
    <dl class="fact">
      <dt>Jvta:</dt>
      <dd>{{ user()?.Division }}</dd>
    </dl>
    <dl class="fact">
      <dt>Info Estructura Comercial:</dt>
      <dd>{{ objetoSalidaHoreca().infoEstructura }}</dd>
    </dl>
  `,
  styles: `
    :host {
      display: flex;
      padding: 12px 20px;
      flex-wrap: wrap;
      gap: 4px 40px;
    }
  `,
  host: { class: 'card' },
})
export class CabeceraPlanesHorecaComponent {
  readonly objetoSalidaHoreca = input.required<ObjetoHorecaCabecera>();

  private readonly users = inject(UserDataService);
  protected readonly user = lookup(() => this.users.getMyUser());
}
