import { computed, inject, resource } from '@angular/core';
import { NotificationsService } from '../../../services/screen/notifications.service';
import type { DistributorChoice } from '../distribuidores.service';
import { mergeChoices, type FilterChoice } from '../filter-choices';
import { LiquidacionService, type ReadOptions } from '../liquidacion.service';
import { clave, conClaves, isUnchangedIn, type UnidadesRegaladas } from './unidades';
import { UnidadesModificadas } from './unidades-modificadas';

type Rows = UnidadesRegaladas[];

interface Answer {
  /** Null if there are no free products. */
  unidadesRegaladas?: Rows | null;
}

interface SendOptions {
  service: string;
  /**
   * Checks after a lost response whether the org has processed the request. `currentRows` are the rows that
   * the org has now.
   */
  isProcessed: (currentRows: Rows) => boolean;
  /** Rows that stay in the table after the org has saved or settled the free products. */
  remainingRows: Rows;
}

const downloadService = 'getUnidadesRegaladas';
const saveService = 'postGuardarUnidadesRegaladas';
const settleService = 'postEnviarUnidadesRegaladas/';

/** Free products of the selected distributor: the org's rows, and the user's unsaved changes to them. */
export class UnidadesPorLiquidar {
  private readonly liquidacion = inject(LiquidacionService);
  private readonly modificadas = inject(UnidadesModificadas);
  private readonly notifications = inject(NotificationsService);

  readonly orgRows = resource({
    params: () => this.choice(),
    loader: async ({ params, abortSignal }) => {
      const rows = await this.obtenerUnidades(params, { abortSignal });
      if (rows) void this.forgetSaved(params, rows);
      return rows === null ? [] : rows;
    },
  });

  /** Points of sale and pack formats to filter by, from all rows that were downloaded so far. */
  pdvs: FilterChoice[] = [];
  envases: FilterChoice[] = [];

  readonly isUnsaved = computed(() => this.orgRows.value()?.some((row) => this.isChanged(row)));

  constructor(private readonly choice: () => DistributorChoice | undefined) {}

  withChanges(row: UnidadesRegaladas): UnidadesRegaladas {
    return { ...row, ...this.modificadas.of(row[clave]) };
  }

  /**
   * Stores a change to a free product as unsaved. If the org already has the new value, discards the change,
   * because there is nothing to save. After a lost response, keeps the change, because the org may have
   * another value by now.
   */
  change(row: UnidadesRegaladas, values: Partial<UnidadesRegaladas>): void {
    this.modificadas.update(row[clave], values);
    if (this.modificadas.latestRows.get(this.choice()!.id)?.isResponseLost) return;
    const orgRow = this.orgRows.value()!.find((one) => one[clave] === row[clave])!;
    this.modificadas.forget(row[clave], orgRow);
  }

  /** Saves the free products of the selected distributor, and returns whether the org has accepted them. */
  async guardar(): Promise<boolean> {
    const rows = await this.refreshRows(saveService);
    return (
      !!rows &&
      this.send(rows, {
        service: saveService,
        isProcessed: (currentRows) => rows.every(isUnchangedIn(currentRows)),
        remainingRows: rows,
      })
    );
  }

  /**
   * Settles the free products of the selected distributor, and returns whether the org has accepted that. If
   * a colleague has changed some of them, asks the user to check them first, and returns false.
   */
  async liquidar(): Promise<boolean> {
    const seenRows = (this.orgRows.value() ?? []).map((row) => this.withChanges(row));
    const rows = await this.refreshRows(settleService);
    if (!rows) return false;
    if (!rows.every(isUnchangedIn(seenRows))) {
      this.showNotice(
        'Algunas unidades han cambiado desde que las abrió. Revíselas y pulse otra vez «Guardar y liquidar».',
      );
      return false;
    }
    return this.send(rows, {
      service: settleService,
      isProcessed: (currentRows) => !currentRows.some(isAmong(rows)),
      remainingRows: [],
    });
  }

  /**
   * Downloads the free products of the selected distributor again, and returns them with the user's changes.
   * Leaves out rows that are new in the org, because the user has not seen them yet. If nothing can be sent,
   * tells the user why and returns undefined.
   */
  private async refreshRows(nextService: string): Promise<Rows | undefined> {
    const choice = this.choice()!;
    const shownRows = this.orgRows.value()!;
    const isResponseLost = this.modificadas.latestRows.get(choice.id)?.isResponseLost;
    const currentRows = await this.obtenerUnidades(choice, { loading: '', nextService });
    if (!currentRows) return undefined;
    const remainingRows = currentRows.filter(isAmong(shownRows));
    this.orgRows.set(remainingRows);
    if (!(await this.forgetSaved(choice, currentRows))) return undefined;
    if (remainingRows.length || isResponseLost)
      return remainingRows.map((row) => this.withChanges(row));
    this.showNotice('Estas unidades ya estaban liquidadas.');
    return undefined;
  }

  private async send(
    rows: Rows,
    { service, isProcessed, remainingRows }: SendOptions,
  ): Promise<boolean> {
    // If no free products are left to send, an earlier request has already settled them, but its response was
    // lost.
    if (!rows.length) return true;
    const { latestRows } = this.modificadas;
    const { id } = this.choice()!;
    const isDone = async () => {
      const { unidadesRegaladas } = await this.liquidacion.read<Answer>(downloadService, id);
      return unidadesRegaladas !== undefined && isProcessed(conClaves(unidadesRegaladas ?? []));
    };
    const body = { unidadesRegaladas: rows };
    const isAccepted = await this.liquidacion.post(service, body, { isDone });
    if (isAccepted === undefined) latestRows.set(id, { rows, isResponseLost: true });
    if (!isAccepted) return false;
    latestRows.set(id, { rows: remainingRows, isResponseLost: false });
    this.orgRows.set(remainingRows);
    for (const row of rows) this.modificadas.forget(row[clave], row);
    return true;
  }

  /**
   * Discards changes that the org already has. Also discards changes to free products that were settled
   * meanwhile. If the user loses changes this way, tells the user and returns false.
   */
  private async forgetSaved({ id }: DistributorChoice, currentRows: Rows): Promise<boolean> {
    const { latestRows } = this.modificadas;
    const isOpen = isAmong(currentRows);
    const settledRows = latestRows.get(id)?.rows.filter((row) => !isOpen(row)) ?? [];
    latestRows.set(id, { rows: currentRows, isResponseLost: false });
    for (const row of [...currentRows, ...settledRows]) this.modificadas.forget(row[clave], row);
    if (!settledRows.some((row) => this.isChanged(row))) return true;
    for (const row of settledRows) this.modificadas.forget(row[clave]);
    this.showNotice(
      'Algunas unidades ya estaban liquidadas: los últimos cambios en ellas no se han guardado.',
    );
    return false;
  }

  private isChanged(row: UnidadesRegaladas): boolean {
    return this.modificadas.has(row[clave]);
  }

  /**
   * Fetches the free products of a distributor. Resolves with null if the response has no list. If the
   * download fails, `LiquidacionService` tells the user, and the result is undefined.
   */
  private async obtenerUnidades(
    { id }: DistributorChoice,
    options: Partial<ReadOptions>,
  ): Promise<Rows | null | undefined> {
    const unidades = await this.liquidacion.get<UnidadesRegaladas>(
      downloadService,
      'unidadesRegaladas',
      id,
      { loading: 'Descargando unidades...', ...options },
    );
    if (!unidades) return unidades;
    const rows = conClaves(unidades);
    this.pdvs = mergeChoices(
      this.pdvs,
      rows.map(({ codigoPdv: id, nombrePdv: nombre }) => ({ id, nombre })),
    );
    this.envases = mergeChoices(
      this.envases,
      rows.map(({ envaseProducto: id }) => ({ id, nombre: id })),
    );
    return rows;
  }

  private showNotice(message: string): void {
    void this.notifications.showAlertAceptar('Aviso', message);
  }
}

function isAmong(rows: Rows): (row: UnidadesRegaladas) => boolean {
  const keys = new Set(rows.map((row) => row[clave]));
  return (row) => keys.has(row[clave]);
}
