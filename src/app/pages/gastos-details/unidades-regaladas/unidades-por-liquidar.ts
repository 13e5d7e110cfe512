import { computed, inject, resource, signal } from '@angular/core';
import type { DistributorChoice } from '../distribuidores.service';
import { withChoices, type FilterChoice } from '../filter-choices';
import { LiquidacionService } from '../liquidacion.service';
import type { UnidadesRegaladas } from './unidades';
import { UnidadesModificadas } from './unidades-modificadas';

/** The free units of a distributor, as the org has them and as the user has changed them. */
export class UnidadesPorLiquidar {
  private readonly liquidacion = inject(LiquidacionService);
  private readonly modificadas = inject(UnidadesModificadas);

  readonly held = resource({
    params: () => this.choice(),
    loader: ({ params, abortSignal }) => this.obtenerUnidades(params, abortSignal),
  });
  /** After a failure the org may have settled them already: its answer alone may have been lost. */
  private isOutdated = false;

  /** Of all rows that were ever read here. */
  readonly pdvs = signal<FilterChoice[]>([]);
  readonly envases = signal<FilterChoice[]>([]);

  readonly isUnsaved = computed(() =>
    this.held.value()?.some(({ id }) => Object.keys(this.modificadas.of(id)).length),
  );

  constructor(private readonly choice: () => DistributorChoice | undefined) {}

  edited(row: UnidadesRegaladas): UnidadesRegaladas {
    return { ...row, ...this.modificadas.of(row.id) };
  }

  change({ id }: UnidadesRegaladas, values: Partial<UnidadesRegaladas>): void {
    this.modificadas.note(id, values);
  }

  /** Gives true once the org has accepted, as `liquidar` does. */
  guardar(): Promise<boolean> {
    return this.send('postGuardarUnidadesRegaladas', 'Guardando unidades regaladas...');
  }

  async liquidar(): Promise<boolean> {
    const isSettled = await this.send(
      'postEnviarUnidadesRegaladas/',
      'Guardando y liquidando unidades regaladas...',
    );
    if (isSettled && this.choice()) this.held.set([]);
    return isSettled;
  }

  private async send(service: string, loading: string): Promise<boolean> {
    const choice = this.choice();
    const shown = this.held.value()?.map((row) => this.edited(row));
    if (choice && !shown) {
      // They could not be read: that is tried again.
      this.held.reload();
      return false;
    }
    if (choice && this.isOutdated && !(await this.removeSettled(choice))) return false;

    const unidadesRegaladas = this.held.value()?.map((row) => this.edited(row));
    const isAccepted = await this.liquidacion.post(service, { unidadesRegaladas }, loading);
    this.isOutdated = !isAccepted;
    if (!isAccepted) return false;
    // The same rows in the same list: a long table stays where the user has scrolled to.
    for (const row of this.held.value() ?? []) Object.assign(row, this.edited(row));
    for (const row of shown ?? []) this.modificadas.forget(row.id, row);
    return true;
  }

  /** What is new in the org waits until the user asks for it: he would settle it unseen. */
  private async removeSettled(choice: DistributorChoice): Promise<boolean> {
    const now = await this.obtenerUnidades(choice);
    const shown = new Set(this.held.value()?.map(({ id }) => id));
    if (now) this.held.set(now.filter(({ id }) => shown.has(id)));
    return !!now;
  }

  /** Nothing when they could not be read; the user knows why. */
  private async obtenerUnidades(
    { id }: DistributorChoice,
    left?: AbortSignal,
  ): Promise<UnidadesRegaladas[] | undefined> {
    const answer = await this.liquidacion.get<{ unidadesRegaladas?: UnidadesRegaladas[] }>(
      'getUnidadesRegaladas',
      id,
      'Descargando unidades...',
      left,
    );
    const rows = answer?.unidadesRegaladas;
    if (!rows) return undefined;
    this.pdvs.update((known) =>
      withChoices(
        known,
        rows.map(({ codigoPdv, nombrePdv }) => ({ id: codigoPdv, nombre: nombrePdv })),
      ),
    );
    this.envases.update((known) =>
      withChoices(
        known,
        rows.map(({ envaseProducto }) => ({ id: envaseProducto, nombre: envaseProducto })),
      ),
    );
    return rows;
  }
}
