/*
 * Lays out the technical half of the used-car form as titled sections of controls, which the sheet
 * joins with the equipment sections and walks when saving. The sections are built anew on each
 * call, so their `tr` texts are looked up then, while the two option tables are built once on
 * loading. Saving goes through the controls in this order, and for a shared field such as
 * `engineModel` the later control writes last. Both controls of a pair should therefore agree on
 * conversion; their keyboards may differ, as they do there.
 */
import { Enums } from '@/domain/enums'
import { optionTable } from '@/domain/enums/lookups'
import { tr } from '@/locales'
import { choice, converted, number, section, text, type Section } from './controls'

/**
 * Value first, then label. The sheet looks the label up by strict equality, so an entry must be
 * the number 1, not the text "1", to find one.
 */
const gearboxes = optionTable([
  [1, '手动'],
  [2, '自动'],
]).data
/**
 * Choosing 3 saves `driveMode` as 3 and `driveModeLabel` as "四驱".
 */
const drives = optionTable([
  [1, '前驱'],
  [2, '后驱'],
  [3, '四驱'],
]).data

/** What the car is built from. A field that is named twice has two controls over the one value. */
export const technicalSections = (): Section[] => [
  section(tr('基本信息'), [
    number('price', tr('价格')),
    number('engineModel', tr('发动机型号')),
    number('maxTorqueRpm', tr('最大扭矩转速(rpm)')),
    choice('vehicleCategory', tr('车辆类型'), Enums.VehicleTypeItem.data),
  ]),
  section(tr('车身'), [
    number('lengthMm', tr('长(mm)')),
    number('widthMm', tr('宽(mm)')),
    number('heightMm', tr('高(mm)')),
    number('wheelbaseMm', tr('轴距(mm)')),
    number('frontTrackMm', tr('前轮距(mm)')),
    number('rearTrackMm', tr('后轮距(mm)')),
    number('minGroundClearanceMm', tr('最小离地间隙(mm)')),
    number('doorsNumber', tr('车门数')),
    number('seatsNumber', tr('座位数')),
    number('curbWeightKg', tr('整备质量(kg)')),
    number('fuelTankCapacityL', tr('油箱容积(L)')),
    number('luggageCompartmentL', tr('行李舱容积(L)')),
  ]),
  section(tr('发动机'), [
    text('engineModel', tr('发动机型号')),
    text('displacementL', tr('排量(L)')),
    text('intakeType', tr('进气形式')),
    text('cylinderArrangement', tr('气缸排列形式')),
    number('cylinderNumber', tr('气缸数')),
    number('valvesPerCylinder', tr('每缸气门数')),
    number('compressionRatio', tr('压缩比')),
    text('valveMechanism', tr('配气机构')),
    number('maxHorsepowerPs', tr('最大马力(Ps)')),
    number('maxPowerKw', tr('最大功率(kW)')),
    number('maxPowerRpm', tr('最大功率转速(rpm)')),
    number('maxTorqueNm', tr('最大扭矩(N·m)')),
    number('maxTorqueRpm', tr('最大扭矩转速(rpm)')),
    choice('fuelType', tr('燃料形式'), Enums.EnergyTypeItem.data),
    text('fuelGrade', tr('燃油标号')),
    text('fuelSupplyMethod', tr('供油方式')),
    text('emissionStandard', tr('环保标准')),
    text('powerSteeringType', tr('助力类型')),
  ]),
  section(tr('变速箱'), [
    choice('transmissionType', tr('变速箱类型'), gearboxes),
    converted(number('gearNumber', tr('挡位数'))),
  ]),
  section(tr('底盘/转向'), [
    choice('driveMode', tr('驱动方式'), drives),
    converted(text('frontSuspensionType', tr('前悬挂类型'))),
    converted(text('rearSuspensionType', tr('后悬挂类型'))),
    text('bodyStructure', tr('车体结构')),
  ]),
  section(tr('车轮/制动'), [
    text('frontBrakeType', tr('前制动器类型')),
    text('rearBrakeType', tr('后制动器类型')),
    text('frontTireSpec', tr('前轮胎规格')),
    text('rearTireSpec', tr('后轮胎规格')),
    text('spareTireSpec', tr('备胎规格')),
    text('spareTireType', tr('备胎类型')),
    text('parkingBrakeType', tr('驻车制动类型')),
  ]),
]
