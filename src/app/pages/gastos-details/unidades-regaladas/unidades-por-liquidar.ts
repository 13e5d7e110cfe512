import { computed, inject, resource } from '@angular/core';
import { LoadingService } from '../../../services/loading.service';
import { NotificationsService } from '../../../services/notifications.service';
import { ensureRead } from '../../../services/utils/ensure-read';
import type { DistributorChoice } from '../distribuidores.service';
import { withChoices, type FilterChoice } from '../filter-choices';
import { LiquidacionService } from '../liquidacion.service';
import { clave, conClaves, type UnidadesRegaladas } from './unidades';
import { UnidadesModificadas } from './unidades-modificadas';

/** The free units of a distributor, as the org has them and as the user has changed them. */
export class UnidadesPorLiquidar {
  private readonly liquidacion = inject(LiquidacionService);
  private readonly loading = inject(LoadingService);
  private readonly modificadas = inject(UnidadesModificadas);
  private readonly notifications = inject(NotificationsService);

  readonly held = resource({
    params: () => this.choice(),
    loader: async ({ params, abortSignal }) => {
      const rows = await this.obtenerUnidades(params, abortSignal);
      if (rows) void this.forgetHeld(params, rows);
      return rows;
    },
  });

  /** Of all rows that were ever read here. */
  pdvs: FilterChoice[] = [];
  envases: FilterChoice[] = [];

  readonly isUnsaved = computed(() => this.held.value()?.some((row) => this.isChanged(row)));

  constructor(private readonly choice: () => DistributorChoice | undefined) {}

  edited(row: UnidadesRegaladas): UnidadesRegaladas {
    return { ...row, ...this.modificadas.of(row[clave]) };
  }

  change(row: UnidadesRegaladas, values: Partial<UnidadesRegaladas>): void {
    this.modificadas.note(row[clave], values);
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
    const shown = ensureRead(this.held);
    if (choice && !shown) return false;
    // The user may leave the page meanwhile: what it held then is sent.
    const rows =
      choice && this.modificadas.unanswered.has(choice.id)
        ? await this.unsettled(shown!, choice)
        : shown;
    if (choice && !rows) return false;

    const unidadesRegaladas = rows?.map((row) => this.edited(row));
    const isAccepted = await this.liquidacion.post(service, { unidadesRegaladas }, loading);
    if (!isAccepted) {
      if (choice) this.modificadas.unanswered.set(choice.id, unidadesRegaladas!);
      return false;
    }
    // The same rows in the same list: a long table stays where the user has scrolled to.
    rows?.forEach((row, at) => Object.assign(row, unidadesRegaladas![at]));
    for (const row of unidadesRegaladas ?? []) this.modificadas.forget(row[clave], row);
    return true;
  }

  /**
   * Those of the shown rows that can still be sent, or nothing when the user has to look at them first. What is new in
   * the org waits until he asks for it: he would settle it unseen.
   */
  private async unsettled(
    shown: UnidadesRegaladas[],
    choice: DistributorChoice,
  ): Promise<UnidadesRegaladas[] | undefined> {
    const now = await this.loading.during('Descargando unidades...', () =>
      this.obtenerUnidades(choice),
    );
    if (!now) return undefined;
    const left = now.filter(isAmong(shown));
    this.held.set(left);
    return (await this.forgetHeld(choice, now)) ? left : undefined;
  }

  /**
   * What the org has as well is not waiting to be saved, and what is settled takes no more changes. Gives false after
   * the user was told that some came too late.
   */
  private async forgetHeld({ id }: DistributorChoice, now: UnidadesRegaladas[]): Promise<boolean> {
    const { unanswered } = this.modificadas;
    const isOpen = isAmong(now);
    const settled = unanswered.get(id)?.filter((row) => !isOpen(row)) ?? [];
    unanswered.delete(id);
    for (const row of [...now, ...settled]) this.modificadas.forget(row[clave], row);
    if (!settled.some((row) => this.isChanged(row))) return true;
    for (const row of settled) this.modificadas.forget(row[clave]);
    await this.notifications.showAlertAceptar(
      'Aviso',
      'Algunas unidades ya estaban liquidadas: los últimos cambios en ellas no se han guardado.',
    );
    return false;
  }

  private isChanged(row: UnidadesRegaladas): boolean {
    return this.modificadas.has(row[clave]);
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
    if (!answer?.unidadesRegaladas) return undefined;
    const rows = conClaves(answer.unidadesRegaladas);
    this.pdvs = withChoices(
      this.pdvs,
      rows.map(({ codigoPdv: id, nombrePdv: nombre }) => ({ id, nombre })),
    );
    this.envases = withChoices(
      this.envases,
      rows.map(({ envaseProducto: id }) => ({ id, nombre: id })),
    );
    return rows;
  }
}

function isAmong(rows: UnidadesRegaladas[]): (row: UnidadesRegaladas) => boolean {
  const keys = new Set(rows.map((row) => row[clave]));
  return (row) => keys.has(row[clave]);
}
