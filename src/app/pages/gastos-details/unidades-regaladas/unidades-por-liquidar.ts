import { computed, inject, resource } from '@angular/core';
import { LoadingService } from '../../../services/screen/loading.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import type { DistributorChoice } from '../distribuidores.service';
import { withChoices, type FilterChoice } from '../filter-choices';
import { LiquidacionService } from '../liquidacion.service';
import { clave, conClaves, standsIn, type UnidadesRegaladas } from './unidades';
import { UnidadesModificadas } from './unidades-modificadas';

type Rows = UnidadesRegaladas[];

interface Answer {
  unidadesRegaladas?: Rows;
}

interface Sending {
  service: string;
  loading: string;
  /** Returns whether the org has processed the request, judging by its current rows. */
  isTaken: (now: Rows) => boolean;
  /** Rows to show after the org has accepted the request. */
  left: Rows;
}

const download = 'getUnidadesRegaladas';
const saving = 'postGuardarUnidadesRegaladas';
const settling = 'postEnviarUnidadesRegaladas/';
const downloading = 'Descargando unidades...';

/** Free units of the selected distributor: the org's rows and the user's unsaved changes. */
export class UnidadesPorLiquidar {
  private readonly liquidacion = inject(LiquidacionService);
  private readonly loading = inject(LoadingService);
  private readonly modificadas = inject(UnidadesModificadas);
  private readonly notifications = inject(NotificationsService);

  readonly held = resource({
    params: () => this.choice(),
    loader: async ({ params, abortSignal }) => {
      const rows = await this.obtenerUnidades(params, { left: abortSignal });
      if (rows) void this.forgetHeld(params, rows);
      return rows;
    },
  });

  /** Filter choices from all rows downloaded so far. */
  pdvs: FilterChoice[] = [];
  envases: FilterChoice[] = [];

  readonly isUnsaved = computed(() => this.held.value()?.some((row) => this.isChanged(row)));

  constructor(private readonly choice: () => DistributorChoice | undefined) {}

  edited(row: UnidadesRegaladas): UnidadesRegaladas {
    return { ...row, ...this.modificadas.of(row[clave]) };
  }

  /**
   * Keeps a change as unsaved. A value that the org already has needs no save, unless a lost response leaves
   * its value uncertain.
   */
  change(row: UnidadesRegaladas, values: Partial<UnidadesRegaladas>): void {
    this.modificadas.note(row[clave], values);
    if (this.modificadas.known.get(this.choice()!.id)?.isInDoubt) return;
    const held = this.held.value()!.find((one) => one[clave] === row[clave])!;
    this.modificadas.forget(row[clave], held);
  }

  /** Saves the rows. Returns whether the org has accepted them. */
  async guardar(): Promise<boolean> {
    const rows = await this.upToDate(saving);
    return (
      !!rows &&
      this.send(rows, {
        service: saving,
        loading: 'Guardando unidades regaladas...',
        isTaken: (now) => rows.every(standsIn(now)),
        left: rows,
      })
    );
  }

  /**
   * Settles the rows that the user has seen. If a colleague has changed units meanwhile, asks the user to
   * check them first.
   */
  async liquidar(): Promise<boolean> {
    const seen = (this.held.value() ?? []).map((row) => this.edited(row));
    const rows = await this.upToDate(settling);
    if (!rows) return false;
    if (!rows.every(standsIn(seen))) {
      this.notice(
        'Algunas unidades han cambiado desde que las abrió. Revíselas y pulse otra vez «Guardar y liquidar».',
      );
      return false;
    }
    return this.send(rows, {
      service: settling,
      loading: 'Guardando y liquidando unidades regaladas...',
      isTaken: (now) => !now.some(isAmong(rows)),
      left: [],
    });
  }

  /**
   * Fetches the shown rows again and applies the user's changes. Returns undefined after telling the user why
   * they can't be sent. Rows that are new in the org are left out until the user reloads the list.
   */
  private async upToDate(before: string): Promise<Rows | undefined> {
    const choice = this.choice()!;
    const shown = this.held.value()!;
    const isInDoubt = this.modificadas.known.get(choice.id)?.isInDoubt;
    const now = await this.loading.during(downloading, () =>
      this.obtenerUnidades(choice, { before }),
    );
    if (!now) return undefined;
    const left = now.filter(isAmong(shown));
    this.held.set(left);
    if (!(await this.forgetHeld(choice, now))) return undefined;
    if (left.length || isInDoubt) return left.map((row) => this.edited(row));
    this.notice('Estas unidades ya estaban liquidadas.');
    return undefined;
  }

  private async send(rows: Rows, { service, loading, isTaken, left }: Sending): Promise<boolean> {
    // An earlier request has already settled all rows, but its response was lost.
    if (!rows.length) return true;
    const { known } = this.modificadas;
    const { id } = this.choice()!;
    const isDone = async () => {
      const { unidadesRegaladas } = await this.liquidacion.read<Answer>(download, id);
      return !!unidadesRegaladas && isTaken(conClaves(unidadesRegaladas));
    };
    const body = { unidadesRegaladas: rows };
    const isAccepted = await this.liquidacion.post(service, body, { loading, isDone });
    if (isAccepted === undefined) known.set(id, { rows, isInDoubt: true });
    if (!isAccepted) return false;
    known.set(id, { rows: left, isInDoubt: false });
    this.held.set(left);
    for (const row of rows) this.modificadas.forget(row[clave], row);
    return true;
  }

  /**
   * Drops changes that the org already has, and changes to rows that have been settled meanwhile. Returns
   * false after telling the user that some changes came too late.
   */
  private async forgetHeld({ id }: DistributorChoice, now: Rows): Promise<boolean> {
    const { known } = this.modificadas;
    const isOpen = isAmong(now);
    const settled = known.get(id)?.rows.filter((row) => !isOpen(row)) ?? [];
    known.set(id, { rows: now, isInDoubt: false });
    for (const row of [...now, ...settled]) this.modificadas.forget(row[clave], row);
    if (!settled.some((row) => this.isChanged(row))) return true;
    for (const row of settled) this.modificadas.forget(row[clave]);
    this.notice(
      'Algunas unidades ya estaban liquidadas: los últimos cambios en ellas no se han guardado.',
    );
    return false;
  }

  private isChanged(row: UnidadesRegaladas): boolean {
    return this.modificadas.has(row[clave]);
  }

  /**
   * Fetches the rows of a distributor. Returns undefined if that fails; `LiquidacionService` tells the user.
   */
  private async obtenerUnidades(
    { id }: DistributorChoice,
    reading: { left?: AbortSignal; before?: string },
  ): Promise<Rows | undefined> {
    const answer = await this.liquidacion.get<Answer>(download, id, {
      loading: downloading,
      ...reading,
    });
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

  private notice(message: string): void {
    void this.notifications.showAlertAceptar('Aviso', message);
  }
}

function isAmong(rows: Rows): (row: UnidadesRegaladas) => boolean {
  const keys = new Set(rows.map((row) => row[clave]));
  return (row) => keys.has(row[clave]);
}
