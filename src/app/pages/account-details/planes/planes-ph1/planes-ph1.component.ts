import { Component, computed, inject, input, linkedSignal, resource } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { AccountTabsComponent } from '../../../../components/basics/account-tabs/account-tabs.component';
import { RetryComponent } from '../../../../components/basics/retry.component';
import { PresupuestoHorecaComponent } from '../../../../components/trade/presupuesto-horeca/presupuesto-horeca.component';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { EntradaHorecaDataService } from '../../../../services/trade/entrada-horeca-data.service';
import {
  getTiposAccion,
  sortedPlans,
  tieneBloqueoAccion,
  type MarcaHoreca,
  type RespuestaPlanes,
  type TipoAccion,
} from '../../../../services/trade/trade-answers';
import { removeDuplicates } from '../../../../services/utils/lists';

/** Index that means that no plan or no brand is selected. */
const none = -1;

/**
 * Returns the index of the plan or brand that is selected by default: 0 if there is only one, otherwise
 * `none`.
 */
const defaultIndex = ({ length }: unknown[]): number => (length === 1 ? 0 : none);

/**
 * Trade-marketing plans of a PH1. The user selects a plan and a brand, sees their budgets, and can request a
 * trade-marketing action, such as a new sign.
 */
@Component({
  selector: 'app-planes-ph1',
  templateUrl: 'planes-ph1.component.html',
  styleUrl: 'planes-ph1.component.css',
  imports: [
    AccountTabsComponent,
    IonButton,
    PresupuestoHorecaComponent,
    RetryComponent,
    TranslatePipe,
  ],
})
export class PlanesPh1Component {
  readonly ph1 = input.required<string>();
  readonly respuesta = input.required<RespuestaPlanes>();
  /** Whether to show the types of trade-marketing action of all plans until the user has selected a plan. */
  readonly todas = input(false);

  private readonly notifications = inject(NotificationsService);
  private readonly trade = inject(EntradaHorecaDataService);

  protected readonly planes = computed(() => sortedPlans(this.respuesta()));
  /** Index of the selected plan. Resets when other plans are downloaded. */
  protected readonly plan = linkedSignal({ source: this.planes, computation: defaultIndex });
  protected readonly marcas = computed(() => this.planes()[this.plan()]?.acciones ?? []);
  /** Index of the selected brand. Resets when another plan is selected. */
  protected readonly marca = linkedSignal({ source: this.marcas, computation: defaultIndex });
  protected readonly planesMarca = resource({
    params: (): MarcaHoreca | undefined => this.marcas()[this.marca()],
    loader: ({ params: { accionId }, abortSignal }) =>
      this.trade.consultaPlan(
        { ...this.trade.gestor, idPH1: this.ph1(), agrupador: 'acciones', accionId },
        abortSignal,
      ),
  });

  /**
   * Response with the displayed types of trade-marketing action. It also says whether the user can request
   * them, and if not, why.
   */
  private readonly displayedResponse = computed<RespuestaPlanes>(() => {
    if (this.marca() !== none) return this.planesMarca.value() ?? {};
    const isAnyPlan = this.plan() === none || this.planes().length === 1;
    return this.todas() && isAnyPlan ? this.respuesta() : {};
  });
  protected readonly tiposAccion = computed(() => getTiposAccion(this.displayedResponse()));
  /**
   * Types of trade-marketing action that the user can request. Several brands can have the same type, so
   * duplicates are removed.
   */
  protected readonly requestableTypes = computed(() =>
    removeDuplicates(this.tiposAccion(), 'tipoAccionId'),
  );

  protected readonly nombresPlanes = computed(() =>
    this.planes().map(({ categoriaName }) => categoriaName),
  );
  protected readonly nombresMarcas = computed(() =>
    this.marcas().map(({ accionName }) => accionName),
  );

  protected async nuevaSolicitud({ tipoAccionId, tipoAccionName }: TipoAccion): Promise<void> {
    const { bloqueadoPh1 } = this.displayedResponse();
    const bloqueo = bloqueadoPh1?.valor
      ? [bloqueadoPh1.warning, bloqueadoPh1.accion].filter(Boolean).join('. ') || 'PH1 bloqueado'
      : tieneBloqueoAccion(this.displayedResponse(), tipoAccionId);
    if (bloqueo) await this.notifications.showAlertAceptar(tipoAccionName, bloqueo);
    else
      await this.trade.nuevaSolicitud({
        ...this.trade.gestor,
        idPH1: this.ph1(),
        accionId: tipoAccionId,
      });
  }
}
