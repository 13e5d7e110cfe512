import {
  Component,
  ElementRef,
  inject,
  input,
  model,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { EditarPoliticaModalComponent } from '../../../../../components/editar-politica-modal/editar-politica-modal.component';
import { EliminarModalComponent } from '../../../../../components/eliminar-modal/eliminar-modal.component';
import { IconButtonComponent } from '../../../../../components/icon-button.component';
import { MostrarPoliticaModalComponent } from '../../../../../components/mostrar-politica-modal/mostrar-politica-modal.component';
import {
  editarPolitica,
  eliminarPolitica,
  iconoAcciones,
  informacionPolitica,
} from '../../../../../constants/pictures';
import type { PoliticaComercialSF } from '../../../../../models/policy';
import { copyOf } from '../../../../../models/record';
import { MatrizDescuentoService } from '../../../../../services/data/matriz-descuento.service';
import { NotificationsService } from '../../../../../services/notifications.service';
import {
  PolicyState,
  rowsOf,
  withDeleted,
  withOffer,
} from '../../../../../services/policy/policy-lines';

/** In these states a line is left as it is. */
const closed: Record<string, string | undefined> = {
  [PolicyState.Obsolete]: 'obsoleta',
  [PolicyState.Pending]: 'pendiente de aprobación',
};

/** What can be done with a line, at the end of its row: it comes over the figures after a tap or a swipe. */
@Component({
  selector: 'td[policyActions]',
  templateUrl: 'policy-actions.component.html',
  styleUrl: 'policy-actions.component.css',
  imports: [IconButtonComponent],
  host: { '(document:click)': 'closeAfter($event)' },
})
export class PolicyActionsComponent {
  readonly policyActions = input.required<PoliticaComercialSF>();
  readonly lines = model.required<PoliticaComercialSF[]>();
  readonly medal = input.required<string>();
  readonly accountId = input.required<string>();
  /** The line as it is offered now. */
  readonly offered = output<PoliticaComercialSF>();
  readonly isOpen = signal(false);

  private readonly toggle = viewChild.required('toggle', { read: ElementRef<HTMLElement> });
  private readonly matrix = inject(MatrizDescuentoService);
  private readonly notifications = inject(NotificationsService);

  protected readonly pictures = {
    editarPolitica,
    eliminarPolitica,
    iconoAcciones,
    informacionPolitica,
  };

  /** Whatever is tapped next: one of the actions, or something else on the page. */
  protected closeAfter({ target }: Event): void {
    if (!this.toggle().nativeElement.contains(target as Node)) this.isOpen.set(false);
  }

  protected async mostrarInfoPolitica(): Promise<void> {
    await this.notifications.openModal(MostrarPoliticaModalComponent, {
      politica: this.policyActions(),
      matriz: this.matrix.getMatrizDescuento(),
    });
  }

  protected async editarPolitica(): Promise<void> {
    const line = this.policyActions();
    if (!this.mayChange('editar')) return;
    if (!line.idDistribuidor) {
      await this.notifications.showToast(
        'No se puede renegociar sin un distribuidor seleccionado.',
      );
      return;
    }
    const offer = await this.notifications.openModal(EditarPoliticaModalComponent, {
      politica: copyOf(line),
      opb: this.medal(),
      matriz: this.matrix.getMatrizDescuento(),
      politicaPrincipal: rowsOf(this.lines()),
      accountId: this.accountId(),
    });
    if (!offer) return;
    this.lines.set(withOffer(this.lines(), line, offer));
    this.offered.emit(offer);
  }

  protected async eliminarPolitica(): Promise<void> {
    const line = this.policyActions();
    if (!this.mayChange('eliminar')) return;
    const isMeant = await this.notifications.openModal(EliminarModalComponent, {
      titulo: 'Eliminar Politica Comercial',
      subtitulo: 'Estas seguro de eliminar esta politica comercial.',
    });
    if (isMeant) this.lines.set(withDeleted(this.lines(), line));
  }

  private mayChange(verb: 'editar' | 'eliminar'): boolean {
    const reason = closed[this.policyActions().estado];
    if (reason) void this.notifications.showToast(`No se puede ${verb} una politica ${reason}.`);
    return !reason;
  }
}
