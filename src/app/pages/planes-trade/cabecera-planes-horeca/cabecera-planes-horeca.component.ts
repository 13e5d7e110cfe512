import { Component, inject, input } from '@angular/core';
import { lookup } from '../../../services/data/lookup';
import { UserDataService } from '../../../services/data/user-data.service';
import type { ObjetoHorecaCabecera } from '../../../services/trade/trade-answers';

/** The manager whose plans are shown, and whether the trade-marketing service knows where he stands. */
@Component({
  selector: 'app-cabecera-planes-horeca',
  template: `
    <dl>
      <dt>Gestor Comercial:</dt>
      <dd>{{ user()?.Name }}</dd>
    </dl>
    <dl>
      <dt>Jvta:</dt>
      <dd>{{ user()?.Division }}</dd>
    </dl>
    <dl>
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

    dl {
      display: flex;
      margin: 0;
      gap: 6px;
    }

    dt {
      font-weight: 700;
    }

    dd {
      margin: 0;
    }
  `,
  host: { class: 'card' },
})
export class CabeceraPlanesHorecaComponent {
  readonly objetoSalidaHoreca = input.required<ObjetoHorecaCabecera>();

  private readonly users = inject(UserDataService);
  protected readonly user = lookup(() => this.users.getMyUser());
}
