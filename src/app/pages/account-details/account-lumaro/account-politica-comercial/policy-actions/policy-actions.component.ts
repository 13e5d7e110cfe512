import { Component, inject, input, model, output } from '@angular/core';
import { EliminarModalComponent } from '../../../../../components/basics/eliminar-modal/eliminar-modal.component';
import {
  RowMenuComponent,
  type RowAction,
} from '../../../../../components/basics/tables/row-menu/row-menu.component';
import { EditarPoliticaModalComponent } from '../../../../../components/programme/editar-politica-modal/editar-politica-modal.component';
import {
  editarPolitica,
  eliminarPolitica,
  informacionPolitica,
} from '../../../../../constants/pictures';
import type { PoliticaComercialSF } from '../../../../../models/policy';
import { copyOf } from '../../../../../models/record';
import { DownloadsService } from '../../../../../services/org/downloads.service';
import { MatrizDescuentoService } from '../../../../../services/programme/matriz-descuento.service';
import {
  PolicyState,
  rowsOf,
  withDeleted,
  withOffer,
} from '../../../../../services/programme/policy/policy-lines';
import { NotificationsService } from '../../../../../services/screen/notifications.service';
import { MostrarPoliticaModalComponent } from '../mostrar-politica-modal/mostrar-politica-modal.component';

/**
 * States in which a policy line can be neither edited nor deleted, with their Spanish names for the message.
 */
const closedStates: Record<string, string | undefined> = {
  [PolicyState.Obsolete]: 'obsoleta',
  [PolicyState.Pending]: 'pendiente de aprobación',
};
/**
 * States in which a policy line can't be edited. A line with the state `InProgress` can be deleted, but
 * changes to its discounts would never be sent to the org.
 */
const closedForEditing = { ...closedStates, [PolicyState.InProgress]: 'en proceso' };

/** Table cell with the menu of a policy line: show details, edit and delete. */
@Component({
  selector: 'td[policyActions]',
  template: `<app-row-menu [rowName]="policyActions().descripcionProducto" [actions]="actions" />`,
  imports: [RowMenuComponent],
})
export class PolicyActionsComponent {
  readonly policyActions = input.required<PoliticaComercialSF>();
  readonly lines = model.required<PoliticaComercialSF[]>();
  readonly medal = input.required<string>();
  readonly accountId = input.required<string>();
  /** Emits the new discount offer after the user has edited the policy line. */
  readonly offerCreated = output<PoliticaComercialSF>();

  private readonly downloads = inject(DownloadsService);
  private readonly matrix = inject(MatrizDescuentoService);
  private readonly notifications = inject(NotificationsService);

  protected readonly actions: RowAction[] = [
    { name: '+ INFO', icon: informacionPolitica, act: () => this.mostrarInfoPolitica() },
    {
      name: 'EDITAR',
      icon: editarPolitica,
      color: 'var(--ink-soft)',
      act: () => this.editarPolitica(),
    },
    {
      name: 'ELIMINAR',
      icon: eliminarPolitica,
      color: 'var(--red)',
      act: () => this.eliminarPolitica(),
    },
  ];

  private async mostrarInfoPolitica(): Promise<void> {
    // Don't wait for a missing discount matrix. A notice above the table offers to download it again.
    const isMatrixComplete = this.downloads.isComplete('matrizDescuento');
    await this.notifications.openModal(
      MostrarPoliticaModalComponent,
      {
        politica: this.policyActions(),
        matriz: isMatrixComplete ? this.matrix.getMatrizDescuento() : undefined,
      },
      { isReadOnly: true },
    );
  }

  private async editarPolitica(): Promise<void> {
    const line = this.policyActions();
    if (!this.canChange('editar', closedForEditing)) return;
    if (!line.idDistribuidor) {
      await this.notifications.showToast(
        'No se puede renegociar sin un distribuidor seleccionado.',
      );
      return;
    }
    if (!(await this.downloads.ensureComplete('matrizDescuento', 'segmentacion'))) return;
    const offer = await this.notifications.openModal(EditarPoliticaModalComponent, {
      politica: copyOf(line),
      opb: this.medal(),
      matriz: this.matrix.getMatrizDescuento(),
      politicaPrincipal: rowsOf(this.lines()),
      accountId: this.accountId(),
    });
    if (!offer) return;
    this.lines.set(withOffer(this.lines(), line, offer));
    this.offerCreated.emit(offer);
  }

  private async eliminarPolitica(): Promise<void> {
    const line = this.policyActions();
    if (!this.canChange('eliminar', closedStates)) return;
    const isConfirmed = await this.notifications.openModal(
      EliminarModalComponent,
      {
        titulo: 'Eliminar Politica Comercial',
        subtitulo: 'Estas seguro de eliminar esta politica comercial.',
      },
      { isReadOnly: true },
    );
    if (isConfirmed) this.lines.set(withDeleted(this.lines(), line));
  }

  private canChange(verb: 'editar' | 'eliminar', reasons: typeof closedStates): boolean {
    const reason = reasons[this.policyActions().estado];
    if (reason) void this.notifications.showToast(`No se puede ${verb} una politica ${reason}.`);
    return !reason;
  }
}
