import { inject, Injectable } from '@angular/core';
import { VolumenPotencial } from '../../../../models/potential-volume';
import type { Row } from '../../../../models/record';
import { RecordTypeDataService } from '../../../../services/data/record-type-data.service';
import { ApexService } from '../../../../services/org/apex.service';
import { ResegmentacionLumaroDataService } from '../../../../services/programme/resegmentacion-lumaro-data.service';
import { VolumenPotencialDataService } from '../../../../services/programme/volumen-potencial-data.service';
import { NewRecordDrafts } from '../../../../services/saving/new-record-drafts';
import { SavingService, type Task } from '../../../../services/saving/saving.service';
import { soqlText } from '../../../../services/utils/soql-text';
import { competitionType } from './potential-lines';

/**
 * Type that a potential volume gets if its type field is empty, by the developer name of its record type.
 */
const typesByRecordType: Record<string, string> = {
  KX_rt_propio: '1',
  KX_rt_competencia: competitionType,
};

@Injectable({ providedIn: 'root' })
export class PotentialVolumesService {
  private readonly apex = inject(ApexService);
  private readonly records = inject(VolumenPotencialDataService);
  private readonly recordTypes = inject(RecordTypeDataService);
  private readonly resegmentation = inject(ResegmentacionLumaroDataService);
  private readonly saving = inject(SavingService);
  private readonly drafts = new NewRecordDrafts<VolumenPotencial>();

  /**
   * Reads the potential volumes of a point of sale. Leaves out volumes whose type field is empty and whose
   * record type is unknown. If a resegmentation in the Lumaro programme is still writing volumes, waits for
   * it first.
   */
  async read(pdv: string): Promise<VolumenPotencial[]> {
    await this.resegmentation.volumesWritten;
    const rows = await this.apex.verTodo<Row>(
      `SELECT Id, Name, RecordTypeId, KX_fld_jm__c, KX_fld_jm2__c, KX_fld_pdv__c, KX_fld_tipo__c, KX_fld_volumen__c FROM ${this.records.apiName} where KX_fld_pdv__c = ${soqlText(pdv)}`,
    );
    const lines = rows.map((row) => new VolumenPotencial(row));
    for (const line of lines) {
      const recordType = this.recordTypes.getRecordTypeDeveloperName(line.RecordTypeId);
      line.KX_fld_tipo__c ||= typesByRecordType[recordType] ?? '';
    }
    return lines.filter(({ KX_fld_tipo__c }) => KX_fld_tipo__c);
  }

  /** Returns a new potential volume. The org only has it after a call of `create`. */
  newLine(pdv: string): VolumenPotencial {
    return Object.assign(this.records.createVolumenPotencialObject(), { KX_fld_pdv__c: pdv });
  }

  recordTypeOf(tipo: string): string {
    const name = tipo === competitionType ? 'KX_rt_competencia' : 'KX_rt_propio';
    return this.recordTypes.getRecordTypeByDeveloperName(name, this.records.apiName)?.Id ?? '';
  }

  /**
   * Creates a potential volume in the org. Returns it with its ID from the org, or undefined if that has
   * failed.
   */
  async create(
    { Id, ...fields }: VolumenPotencial,
    task: Task,
  ): Promise<VolumenPotencial | undefined> {
    const { KX_fld_pdv__c, KX_fld_jm__c, KX_fld_jm2__c } = fields;
    const key = [KX_fld_pdv__c, KX_fld_jm__c, KX_fld_jm2__c].join(' ');
    // The org may already have the volume, although its response was lost. For a retry, use the same record
    // again: the volume is then found in the org, and not created twice.
    const line = Object.assign(
      this.drafts.of(key, () => new VolumenPotencial({ Id })),
      fields,
    );
    if (!(await this.records.create(line, task))) return undefined;
    this.drafts.end(key);
    return line;
  }

  /** Changes the litres in the org. The passed `line` changes only after the org has accepted them. */
  change(line: VolumenPotencial, litres: number | '', task: Task): Promise<boolean> {
    return this.saving.update(this.records.apiName, line, { KX_fld_volumen__c: litres }, task);
  }

  delete(line: VolumenPotencial, task: Task): Promise<boolean> {
    return this.saving.delete(this.records.apiName, line, task);
  }
}
