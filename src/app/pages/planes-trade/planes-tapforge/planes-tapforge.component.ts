import {
  Component,
  computed,
  inject,
  input,
  linkedSignal,
  resource,
  type ResourceRef,
} from '@angular/core';
import { AccountTabsComponent } from '../../../components/basics/account-tabs/account-tabs.component';
import { RetryComponent } from '../../../components/basics/retry.component';
import { PresupuestoHorecaComponent } from '../../../components/trade/presupuesto-horeca/presupuesto-horeca.component';
import { EntradaHorecaDataService } from '../../../services/trade/entrada-horeca-data.service';
import {
  sortedPlans,
  type PlanHoreca,
  type RespuestaPlanes,
  type TipoAccion,
} from '../../../services/trade/trade-answers';

/** View "PLANES TF": the sales manager's trade-marketing plans, and the budgets of the selected plan. */
@Component({
  selector: 'app-planes-tapforge',
  templateUrl: 'planes-tapforge.component.html',
  styles: `
    section {
      padding-bottom: 20px;
    }
  `,
  host: { class: 'inner-pages' },
  imports: [AccountTabsComponent, PresupuestoHorecaComponent, RetryComponent],
})
export class PlanesTapforgeComponent {
  readonly respuesta = input.required<ResourceRef<RespuestaPlanes | undefined>>();

  private readonly trade = inject(EntradaHorecaDataService);

  /**
   * Trade-marketing plans from the latest successful download. They stay on the page if the next download
   * fails.
   */
  protected readonly planesHoreca = linkedSignal<RespuestaPlanes | undefined, PlanHoreca[] | null>({
    source: () => this.respuesta().value(),
    computation: (answer, previous) => (answer ? sortedPlans(answer) : (previous?.value ?? null)),
  });
  protected readonly names = computed(() =>
    (this.planesHoreca() ?? []).map(({ categoriaName }) => categoriaName),
  );
  /**
   * Selected trade-marketing plan. Downloading the plans again clears the selection. If there is only one
   * plan, it is selected automatically.
   */
  protected readonly plan = linkedSignal<PlanHoreca[] | null, PlanHoreca | undefined>({
    source: this.planesHoreca,
    computation: (planes) => (planes?.length === 1 ? planes[0] : undefined),
  });
  protected readonly tiposPresupuestos = resource({
    params: () => this.plan(),
    loader: ({ params, abortSignal }) => this.getTiposPresupuestos(params, abortSignal),
  });

  protected seleccionarPlan(position: number): void {
    this.plan.set(this.planesHoreca()![position]);
  }

  private async getTiposPresupuestos(
    { categoriaId }: PlanHoreca,
    abortSignal: AbortSignal,
  ): Promise<TipoAccion[] | undefined> {
    // Show no loading indicator while the budgets of a plan are downloaded. If there is only one plan, this
    // happens without a tap, and the user may already be in another view.
    const answer = await this.trade.consultaPlan(
      { ...this.trade.gestor, agrupador: 'marca', categoriaId },
      abortSignal,
      '',
    );
    return answer && (answer.planes ?? []).flatMap(({ tiposAccion }) => tiposAccion ?? []);
  }
}
